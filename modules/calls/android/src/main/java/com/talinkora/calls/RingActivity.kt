package com.talinkora.calls

import android.app.Activity
import android.content.Context
import android.content.Intent
import android.os.Bundle
import android.view.View
import android.view.WindowManager
import android.widget.ImageView
import android.widget.TextView
import java.lang.ref.WeakReference

/**
 * What a locked phone shows while a call rings. Nothing else of the app can be reached from here. "Accept" of the
 * notification comes through here as well: no receiver may open an activity.
 */
class RingActivity : Activity() {
  override fun onCreate(savedInstanceState: Bundle?) {
    super.onCreate(savedInstanceState)
    AppScreen.allowOverLock(this, true)
    window.addFlags(WindowManager.LayoutParams.FLAG_KEEP_SCREEN_ON)
    show(intent)
  }

  override fun onNewIntent(intent: Intent) {
    super.onNewIntent(intent)
    show(intent)
  }

  private fun show(intent: Intent) {
    val call = Call.from(intent) ?: return finish()
    // Before the check: the call may end at this very moment.
    shown = WeakReference(this) to call.callId
    if (!CallNotifications.isRinging(this, call.callId)) return finish()
    if (intent.action == ANSWER) return answer(call)

    setContentView(R.layout.calls_ring)
    findViewById<TextView>(R.id.calls_name).text = call.callerName
    findViewById<TextView>(R.id.calls_kind)
      .setText(if (call.isVideo) R.string.calls_incoming_video else R.string.calls_incoming_audio)
    Calls[call.callId]?.picture?.let {
      val picture = findViewById<ImageView>(R.id.calls_picture)
      picture.setImageBitmap(it)
      picture.clipToOutline = true
      picture.visibility = View.VISIBLE
    }
    findViewById<View>(R.id.calls_answer).setOnClickListener { answer(call) }
    findViewById<View>(R.id.calls_decline).setOnClickListener {
      Calls.endedByMember(this, call.callId, ringing = true)
    }
  }

  /** The app has to be allowed over the lock screen before it comes, or the keyguard steps in between. */
  private fun answer(call: Call) {
    AppScreen.cover(call)
    startActivity(CallNotifications.appIntent(this))
    Calls.answer(this, call)
  }

  companion object {
    const val ANSWER = "com.talinkora.calls.ANSWER"
    @Volatile private var shown: Pair<WeakReference<RingActivity>, String>? = null

    fun intent(context: Context, call: Call): Intent =
      Intent(context, RingActivity::class.java).putExtras(call.toBundle()).addFlags(Intent.FLAG_ACTIVITY_NEW_TASK)

    fun close(callId: String) {
      val (activity, id) = shown ?: return
      if (id == callId) activity.get()?.let { it.runOnUiThread { it.finish() } }
    }
  }
}
