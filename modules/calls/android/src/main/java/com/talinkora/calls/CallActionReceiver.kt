package com.talinkora.calls

import android.content.BroadcastReceiver
import android.content.Context
import android.content.Intent
import android.os.Handler
import android.os.Looper

/** "Decline" and "Hang up" of a notification. */
class CallActionReceiver : BroadcastReceiver() {
  override fun onReceive(context: Context, intent: Intent) {
    val call = Call.from(intent) ?: return
    // An app in the background may be frozen once this is over, and the server has to hear of it first.
    val pending = goAsync()
    Handler(Looper.getMainLooper()).postDelayed({ pending.finish() }, TELLING_MS)
    Calls.endedByMember(context, call.callId, ringing = intent.action == DECLINE)
  }

  companion object {
    const val DECLINE = "com.talinkora.calls.DECLINE"
    const val HANG_UP = "com.talinkora.calls.HANG_UP"
    /** Android allows a receiver ten seconds. */
    private const val TELLING_MS = 8_000L
  }
}
