package com.talinkora.calls

import android.content.Context
import android.content.Intent
import android.os.Bundle
import android.util.Log
import com.facebook.react.HeadlessJsTaskService
import com.facebook.react.bridge.Arguments
import com.facebook.react.jstasks.HeadlessJsTaskConfig

/** Runs a task of the app's JavaScript without any screen, starting the app's process for it if need be. */
class CallTaskService : HeadlessJsTaskService() {
  override fun getTaskConfig(intent: Intent?): HeadlessJsTaskConfig? {
    val task = intent?.getStringExtra("task") ?: return null
    val payload = Bundle().also { it.putString("callId", intent.getStringExtra("callId")) }
    return HeadlessJsTaskConfig(task, Arguments.fromBundle(payload), LIMIT_MS, true)
  }

  companion object {
    private const val LIMIT_MS = 30_000L

    fun start(context: Context, task: String, callId: String) {
      val intent = Intent(context, CallTaskService::class.java).putExtra("task", task).putExtra("callId", callId)
      try {
        if (context.startService(intent) != null) acquireWakeLockNow(context)
      } catch (refused: IllegalStateException) {
        // Android lets a pressed notification start it, some makers' battery savers don't. The server's time-out remains.
        Log.w("TalinkoraCalls", refused)
      }
    }
  }
}
