package com.talinkora.calls

import android.content.Context
import android.graphics.Bitmap
import android.media.AudioManager
import android.os.Handler
import android.os.Looper
import android.os.SystemClock
import java.util.concurrent.ConcurrentHashMap
import java.util.concurrent.atomic.AtomicReference

/** How far a call is outside the app; `text` is what JavaScript reads. */
internal enum class Stage(val text: String) {
  RINGING("ringing"),
  /** Accepted outside the app, which hasn't connected it yet. */
  ANSWERED("answered"),
  DIALING("dialing"),
  ACTIVE("active"),
  GROUP("group"),
}

internal class Connection(val call: Call, val stage: Stage) {
  private val since = SystemClock.elapsedRealtime()
  val ageMs get() = SystemClock.elapsedRealtime() - since
  @Volatile var picture: Bitmap? = null
}

/** The calls that the phone shows outside the app. They live as long as the process, also without any screen. */
internal object Calls {
  /** Somewhat longer than the server lets a call ring. */
  const val RING_LIMIT_MS = 60_000L

  private val held = ConcurrentHashMap<String, Connection>()
  private val main = Handler(Looper.getMainLooper())
  private val launchCall = AtomicReference<Call?>()
  @Volatile private var listener: ((event: String, callId: String) -> Unit)? = null
  /** Called whenever a call comes to be held here, or goes; with a ringing one, before it can be heard. */
  @Volatile var onChange: (() -> Unit)? = null

  val all: List<Connection> get() = held.values.toList()

  /** The one that needs the microphone, or will in a moment. */
  val talk get() = held.values.firstOrNull { it.stage != Stage.RINGING }

  operator fun get(callId: String) = held[callId]

  /** While a screen of the app listens, it hears what the member does outside the app. */
  fun listen(tell: ((event: String, callId: String) -> Unit)?) {
    listener = tell
    tellAnswer()
  }

  /** The call that was accepted before any screen listened. Given once. */
  fun takeLaunchCall(): Call? = launchCall.getAndSet(null)?.takeIf { held.containsKey(it.callId) }

  /** From now on its end can overtake it; it is heard with `ring`. */
  fun announce(context: Context, call: Call) = add(context, call, Stage.RINGING)

  /** Unless the call ended in the meantime. */
  @Synchronized
  fun ring(context: Context, connection: Connection) {
    if (held[connection.call.callId] === connection) CallNotifications.showIncoming(context, connection)
  }

  /** The service starts now, while the app is to be seen: the phone may be put away before the call connects. */
  fun answer(context: Context, call: Call) {
    hold(context, call, Stage.ANSWERED)
    launchCall.set(call)
    tellAnswer()
  }

  /** Both sides come here when they are ready, so that no answer falls between a screen's start and the press. */
  private fun tellAnswer() {
    val tell = listener ?: return
    takeLaunchCall()?.let { tell("answer", it.callId) }
  }

  @Synchronized
  fun hold(context: Context, call: Call, stage: Stage) {
    add(context, call, stage)
    silence(context, call.callId)
    OngoingCallService.start(context)
  }

  @Synchronized
  fun end(context: Context, callId: String) {
    held.remove(callId)
    silence(context, callId)
    if (talk == null) OngoingCallService.stop() else OngoingCallService.refresh()
    if (held.values.none { it.stage == Stage.ANSWERED }) AppScreen.backToLock()
    onChange?.invoke()
  }

  /**
   * A decline or hang-up outside the app: told to its screen, or else by a task that needs none. Whether the call
   * was still ringing comes from the button, as the process may have started only for it.
   */
  fun endedByMember(context: Context, callId: String, ringing: Boolean, screenGoes: Boolean = false) {
    val tell = listener
    // Before the end: React takes the end of the talk's own task for that of every task that is about to start.
    if (tell == null || screenGoes) {
      CallTaskService.start(context, if (ringing) "TalinkoraCallDecline" else "TalinkoraCallHangup", callId)
    }
    end(context, callId)
    tell?.invoke(if (ringing) "decline" else "end", callId)
  }

  /** A call of another app: the phone's own, or one over the internet while this app holds none. */
  fun systemBusy(context: Context): Boolean {
    val mode = (context.getSystemService(Context.AUDIO_SERVICE) as AudioManager).mode
    return mode == AudioManager.MODE_IN_CALL || (mode == AudioManager.MODE_IN_COMMUNICATION && talk == null)
  }

  private fun silence(context: Context, callId: String) {
    CallNotifications.cancelIncoming(context, callId)
    RingActivity.close(callId)
  }

  private fun add(context: Context, call: Call, stage: Stage): Connection {
    val connection = Connection(call, stage)
    held[call.callId] = connection
    if (stage == Stage.RINGING || stage == Stage.ANSWERED) {
      // The news of its end may get lost, and nothing may come of the answer.
      val app = context.applicationContext
      main.postDelayed({ if (held[call.callId] === connection) end(app, call.callId) }, RING_LIMIT_MS)
    }
    onChange?.invoke()
    return connection
  }
}
