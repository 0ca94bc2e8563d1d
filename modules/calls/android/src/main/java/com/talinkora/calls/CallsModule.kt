package com.talinkora.calls

import android.app.Activity
import android.app.NotificationManager
import android.app.PictureInPictureParams
import android.content.ActivityNotFoundException
import android.content.Context
import android.content.Intent
import android.media.AudioManager
import android.net.Uri
import android.os.Build
import android.os.PowerManager
import android.provider.Settings
import android.util.Log
import android.util.Rational
import com.facebook.react.modules.network.NetworkingModule
import com.oney.WebRTCModule.WebRTCModuleOptions
import expo.modules.kotlin.Promise
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import kotlin.concurrent.thread

/** The other end of `platform/calls-native.ts`. */
class CallsModule : Module() {
  private val context: Context get() = checkNotNull(appContext.reactContext)
  @Volatile private var pipEligible = false
  private var network: NetworkWatch? = null
  private var headphones: HeadphoneWatch? = null
  private val awake by lazy {
    (context.getSystemService(Context.POWER_SERVICE) as PowerManager)
      .newWakeLock(PowerManager.PARTIAL_WAKE_LOCK, "talinkora:sound")
      .apply { setReferenceCounted(false) }
  }

  override fun definition() = ModuleDefinition {
    Name("TalinkoraCalls")
    Events(
      "answer", "decline", "end",
      "callsChanged", "networkTransportChanged", "pipModeChanged", "groupCallTick", "headphonesGone",
    )

    OnCreate {
      NetworkingModule.setCustomClientBuilder { it.addInterceptor(PostOnce) }
      // Android captures no screen without a service of that kind.
      WebRTCModuleOptions.getInstance().enableMediaProjectionService = true
      AppScreen.onPip = { sendEvent("pipModeChanged", mapOf("inPip" to it)) }
    }

    // All asynchronous functions share one queue: what JavaScript asks for first happens first.
    AsyncFunction("showIncomingCall") { call: Call, promise: Promise -> ring(call, promise) }
    AsyncFunction("placeOutgoingCall") { call: Call -> Calls.hold(context, call, Stage.DIALING) }
    AsyncFunction("startOngoingCall") { call: Call -> Calls.hold(context, call, Stage.ACTIVE) }
    AsyncFunction("endCall") { callId: String, _: String -> Calls.end(context, callId) }
    Function("endConnections") { callIds: List<String> -> callIds.forEach { Calls.end(context, it) } }
    // Without group calls: the app ends what is listed here and isn't the server's active one-to-one call.
    Function("listConnections") { Calls.all.filter { it.stage != Stage.GROUP }.map(::describe) }
    Function("callConflictState") { callId: String ->
      val own = Calls.all.filter { it.call.callId != callId }.map(::describe)
      mapOf("systemBusy" to Calls.systemBusy(context), "ownCalls" to own, "hasOwnCall" to own.isNotEmpty())
    }
    Function("getLaunchCall") {
      val answered = Calls.takeLaunchCall()
      val call = answered ?: Calls.all.firstOrNull { it.stage == Stage.RINGING }?.call
      call?.toBundle()?.also { it.putString("action", if (answered != null) "answer" else "show") }
    }

    Function("ensureCallChannel") { CallNotifications.ensureChannels(context) }
    Function("canUseFullScreenIntent") {
      Build.VERSION.SDK_INT < Build.VERSION_CODES.UPSIDE_DOWN_CAKE ||
        (context.getSystemService(Context.NOTIFICATION_SERVICE) as NotificationManager).canUseFullScreenIntent()
    }
    Function("openFullScreenIntentSettings") { openFullScreenIntentSettings() }
    Function("ringer") {
      when ((context.getSystemService(Context.AUDIO_SERVICE) as AudioManager).ringerMode) {
        AudioManager.RINGER_MODE_NORMAL -> "aloud"
        AudioManager.RINGER_MODE_VIBRATE -> "vibrate"
        else -> "silent"
      }
    }

    Function("setCallScreenActive") { shown: Boolean -> AppScreen.showCall(shown) }
    Function("setPipEligible") { eligible: Boolean ->
      pipEligible = eligible
      if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.S) tryPip { it.setPictureInPictureParams(pipParams()) }
    }
    Function("startGroupCallKeepAlive") { callId: String ->
      OngoingCallService.onTick = { sendEvent("groupCallTick") }
      Calls.hold(context, Call().also { it.callId = callId }, Stage.GROUP)
    }
    Function("stopGroupCallKeepAlive") {
      OngoingCallService.onTick = null
      Calls.all.filter { it.stage == Stage.GROUP }.forEach { Calls.end(context, it.call.callId) }
    }

    // Sound keeps a dark phone awake. Without data there is none, and a sleeping phone fetches no more.
    Function("stayAwake") { seconds: Int -> awake.acquire(seconds * 1000L) }

    // What Android refused to a service behind other apps, the service itself or its microphone, it grants now.
    OnActivityEntersForeground { if (Calls.talk != null) OngoingCallService.start(context) }
    OnUserLeavesActivity {
      if (pipEligible && Build.VERSION.SDK_INT in Build.VERSION_CODES.O until Build.VERSION_CODES.S) {
        tryPip { it.enterPictureInPictureMode(pipParams()) }
      }
    }
    // The last of the three events that the app's side listens to together.
    OnStartObserving("decline") { Calls.listen { event, callId -> sendEvent(event, mapOf("callId" to callId)) } }
    OnStopObserving("decline") { Calls.listen(null) }
    OnStartObserving("callsChanged") { Calls.onChange = { sendEvent("callsChanged") } }
    OnStopObserving("callsChanged") { Calls.onChange = null }
    OnStartObserving("networkTransportChanged") {
      network = NetworkWatch(context) { sendEvent("networkTransportChanged", mapOf("transport" to it)) }
    }
    OnStopObserving("networkTransportChanged") { forgetNetwork() }
    OnStartObserving("headphonesGone") { headphones = HeadphoneWatch(context) { sendEvent("headphonesGone") } }
    OnStopObserving("headphonesGone") { forgetHeadphones() }
    OnDestroy {
      Calls.listen(null)
      Calls.onChange = null
      OngoingCallService.onTick = null
      AppScreen.onPip = null
      forgetNetwork()
      forgetHeadphones()
    }
  }

  /** Off the queue, which must not wait for the caller's picture. */
  private fun ring(call: Call, promise: Promise) {
    if (!CallNotifications.mayRing(context)) return promise.resolve()
    val connection = Calls.announce(context, call)
    thread {
      try {
        connection.picture = CallerPicture.load(call.avatarUrl)
        Calls.ring(context, connection)
        promise.resolve()
      } catch (failure: Exception) {
        promise.reject("ERR_CALL_NOT_SHOWN", failure.message, failure)
      }
    }
  }

  private fun describe(connection: Connection) = mapOf(
    "callId" to connection.call.callId,
    "state" to connection.stage.text,
    "ageMs" to connection.ageMs.toDouble(),
  )

  private fun openFullScreenIntentSettings() {
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.UPSIDE_DOWN_CAKE) return
    val app = Uri.parse("package:${context.packageName}")
    try {
      openSettings(Settings.ACTION_MANAGE_APP_USE_FULL_SCREEN_INTENT, app)
    } catch (missing: ActivityNotFoundException) {
      openSettings(Settings.ACTION_APPLICATION_DETAILS_SETTINGS, app)
    }
  }

  private fun openSettings(page: String, app: Uri) =
    context.startActivity(Intent(page, app).addFlags(Intent.FLAG_ACTIVITY_NEW_TASK))

  /** Refused on the cheapest phones, and for an activity that is going away while JavaScript tidies up. */
  private fun tryPip(change: (Activity) -> Unit) = AppScreen.change {
    try {
      change(it)
    } catch (refused: IllegalStateException) {
      Log.w("TalinkoraCalls", refused)
    }
  }

  private fun pipParams(): PictureInPictureParams {
    val params = PictureInPictureParams.Builder().setAspectRatio(Rational(9, 16))
    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.S) params.setAutoEnterEnabled(pipEligible)
    return params.build()
  }

  private fun forgetNetwork() {
    network?.stop()
    network = null
  }

  private fun forgetHeadphones() {
    headphones?.stop()
    headphones = null
  }
}
