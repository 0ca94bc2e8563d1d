package com.talinkora.calls

import android.app.Activity
import android.app.KeyguardManager
import android.content.BroadcastReceiver
import android.content.Context
import android.content.Intent
import android.content.IntentFilter
import android.os.Build
import android.os.Handler
import android.os.Looper
import android.view.View
import android.view.ViewGroup
import android.view.WindowManager
import android.widget.TextView
import androidx.activity.ComponentActivity
import androidx.core.content.ContextCompat
import java.lang.ref.WeakReference

/**
 * The app's own activity, known from its first moment on: React learns of it only when it comes to the front. Above
 * the lock screen only a call may be seen, so a curtain hides the rest of the app there.
 */
internal object AppScreen {
  private const val ENLARGING_MS = 1000L
  private val main = Handler(Looper.getMainLooper())
  @Volatile private var activity = WeakReference<Activity>(null)
  @Volatile var onPip: ((inPip: Boolean) -> Unit)? = null
  private var inPip = false
  private var curtain: View? = null
  /** The call's own screen lies on top. */
  private var showsCall = false

  private val unlocked = object : BroadcastReceiver() {
    override fun onReceive(context: Context, intent: Intent) = uncover()
  }

  fun created(activity: Activity) {
    uncover()
    showsCall = false
    this.activity = WeakReference(activity)
    (activity as ComponentActivity).addOnPictureInPictureModeChangedListener {
      // A picture that is enlarged brings the app to the front in a moment, which tells by itself.
      main.postDelayed({ tellPip(activity) }, if (it.isInPictureInPictureMode) 0L else ENLARGING_MS)
    }
    // An app that an answered call starts on a locked phone has to show itself before its JavaScript runs.
    Calls.all.firstOrNull { it.stage == Stage.ANSWERED }?.let { cover(it.call) }
  }

  /**
   * Comes before React hears that the app is behind others, and after it hears that it is in front again: in between
   * the call's camera would go off, and on again.
   */
  fun tellPip(activity: Activity) {
    val isNow = activity.isInPictureInPictureMode
    if (isNow == inPip) return
    inPip = isNow
    onPip?.invoke(isNow)
  }

  fun change(change: (Activity) -> Unit) {
    activity.get()?.let { it.runOnUiThread { change(it) } }
  }

  /** Lifts the app above the lock screen for a call whose own screen is still to come. */
  fun cover(call: Call) = change {
    if (isLocked(it) && !showsCall) {
      draw(it, call.callerName)
      allowOverLock(it, true)
    }
  }

  fun showCall(shown: Boolean) = change {
    showsCall = shown
    // The lock screen takes a moment to come back, and the app would be seen until then.
    if (!shown && isLocked(it)) draw(it, "") else uncover()
    allowOverLock(it, shown)
  }

  /** Nothing came of an answered call. One whose screen is there takes its time to say that it is over. */
  fun backToLock() = change { if (!showsCall) allowOverLock(it, false) }

  fun allowOverLock(activity: Activity, allowed: Boolean) {
    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.O_MR1) {
      activity.setShowWhenLocked(allowed)
      activity.setTurnScreenOn(allowed)
      return
    }
    @Suppress("DEPRECATION")
    val flags = WindowManager.LayoutParams.FLAG_SHOW_WHEN_LOCKED or WindowManager.LayoutParams.FLAG_TURN_SCREEN_ON
    if (allowed) activity.window.addFlags(flags) else activity.window.clearFlags(flags)
  }

  private fun isLocked(activity: Activity) =
    (activity.getSystemService(Context.KEYGUARD_SERVICE) as KeyguardManager).isKeyguardLocked

  private fun draw(activity: Activity, name: String) {
    uncover()
    // Outside the activity's content, which React replaces when it starts.
    val window = activity.window.decorView as ViewGroup
    val cover = activity.layoutInflater.inflate(R.layout.calls_curtain, window, false)
    cover.findViewById<TextView>(R.id.calls_name).text = name
    window.addView(cover)
    curtain = cover
    val unlocking = IntentFilter(Intent.ACTION_USER_PRESENT)
    val app = activity.applicationContext
    ContextCompat.registerReceiver(app, unlocked, unlocking, ContextCompat.RECEIVER_NOT_EXPORTED)
  }

  private fun uncover() {
    val cover = curtain ?: return
    curtain = null
    (cover.parent as? ViewGroup)?.removeView(cover)
    cover.context.applicationContext.unregisterReceiver(unlocked)
  }
}
