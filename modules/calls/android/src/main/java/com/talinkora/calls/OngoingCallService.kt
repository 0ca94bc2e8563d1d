package com.talinkora.calls

import android.Manifest
import android.app.Notification
import android.app.Service
import android.content.Context
import android.content.Intent
import android.content.pm.PackageManager
import android.content.pm.ServiceInfo
import android.os.Build
import android.os.Handler
import android.os.IBinder
import android.os.Looper
import android.os.PowerManager
import android.util.Log
import androidx.core.content.ContextCompat
import com.facebook.react.ReactApplication
import com.facebook.react.bridge.Arguments
import com.facebook.react.jstasks.HeadlessJsTaskConfig
import com.facebook.react.jstasks.HeadlessJsTaskContext

/** Keeps the process, its microphone and its JavaScript's timers alive while the member talks. */
class OngoingCallService : Service() {
  private val tick = object : Runnable {
    override fun run() {
      onTick?.invoke()
      main.postDelayed(this, TICK_MS)
    }
  }
  private var startId = 0
  private var hasMicrophone = false
  private var endTask: (() -> Unit)? = null
  private val awake by lazy {
    (getSystemService(Context.POWER_SERVICE) as PowerManager).newWakeLock(PowerManager.PARTIAL_WAKE_LOCK, "talinkora:call")
  }

  override fun onBind(intent: Intent): IBinder? = null

  override fun onStartCommand(intent: Intent?, flags: Int, startId: Int): Int {
    this.startId = startId
    running = this
    hasMicrophone = false
    // Shown even for a call that is over by now: Android ends an app whose promised notification doesn't come.
    show(Calls.talk ?: Connection(Call(), Stage.ACTIVE))
    // Sound keeps a dark phone awake, but while a call connects there is none.
    if (!awake.isHeld) awake.acquire()
    main.removeCallbacks(tick)
    main.postDelayed(tick, TICK_MS)
    if (Calls.talk == null) stop()
    return START_NOT_STICKY
  }

  private fun show(connection: Connection) {
    val notification = CallNotifications.ongoing(this, connection)
    val phoneCall = ServiceInfo.FOREGROUND_SERVICE_TYPE_PHONE_CALL
    val mayRecord = ContextCompat.checkSelfPermission(this, Manifest.permission.RECORD_AUDIO)
    val microphone =
      if (mayRecord == PackageManager.PERMISSION_GRANTED) ServiceInfo.FOREGROUND_SERVICE_TYPE_MICROPHONE else 0
    try {
      show(notification, phoneCall or microphone)
      hasMicrophone = microphone != 0
    } catch (refused: SecurityException) {
      // From Android 14 on the microphone is only for a service that started in front. `CallsModule` tries again there.
      // One that has it must not lose it by being shown anew behind other apps.
      if (!hasMicrophone) show(notification, phoneCall)
    }
    if (endTask == null) startTask()
  }

  private fun show(notification: Notification, kinds: Int) {
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.Q) startForeground(NOTIFICATION_ID, notification)
    else startForeground(NOTIFICATION_ID, notification, kinds)
  }

  /** JavaScript's timers stand still behind a lock screen, unless a task runs. This one ends with the service. */
  private fun startTask() {
    val react = (application as ReactApplication).reactHost?.currentReactContext ?: return
    val tasks = HeadlessJsTaskContext.getInstance(react)
    val id = tasks.startTask(HeadlessJsTaskConfig("TalinkoraCallTalk", Arguments.createMap(), 0, true))
    endTask = { tasks.finishTask(id) }
  }

  override fun onDestroy() {
    if (running === this) running = null
    endTask?.invoke()
    if (awake.isHeld) awake.release()
    main.removeCallbacks(tick)
  }

  /** Swiping the app away ends its call: nothing may go on listening to the microphone unseen. */
  override fun onTaskRemoved(rootIntent: Intent?) {
    // The ringing screen is a task of its own, which Android clears away during the talk.
    if (rootIntent?.component?.className == RingActivity::class.java.name) return
    for (connection in Calls.all) {
      val callId = connection.call.callId
      if (connection.stage == Stage.GROUP) Calls.end(this, callId)
      else if (connection.stage != Stage.RINGING) Calls.endedByMember(this, callId, ringing = false, screenGoes = true)
    }
  }

  companion object {
    private const val NOTIFICATION_ID = 2
    private const val TICK_MS = 15_000L
    private val main = Handler(Looper.getMainLooper())
    @Volatile var onTick: (() -> Unit)? = null
    @Volatile private var running: OngoingCallService? = null

    fun start(context: Context) {
      if (running != null) return refresh()
      try {
        ContextCompat.startForegroundService(context, Intent(context, OngoingCallService::class.java))
      } catch (refused: IllegalStateException) {
        // Android 12 and newer start none behind other apps. `CallsModule` tries again when the app comes to the front.
        Log.w("TalinkoraCalls", refused)
      }
    }

    /** A running service takes on the call as it is now, which Android allows behind other apps too. */
    fun refresh() {
      main.post {
        val service = running ?: return@post
        val talk = Calls.talk ?: return@post
        try {
          service.show(talk)
        } catch (refused: RuntimeException) {
          // It goes on as it was.
          Log.w("TalinkoraCalls", refused)
        }
      }
    }

    /** Not `stopService`: a service stopped before its notification is shown takes the app down with it. */
    fun stop() {
      val service = running ?: return
      running = null
      // Spares one that has been started anew in the meantime.
      service.stopSelf(service.startId)
    }
  }
}
