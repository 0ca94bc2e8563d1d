package com.facebook.react

import android.app.Service
import android.content.Context
import android.content.Intent
import android.os.IBinder
import com.facebook.react.bridge.ReactContext
import com.facebook.react.jstasks.HeadlessJsTaskConfig

abstract class HeadlessJsTaskService : Service() {
  protected open fun getTaskConfig(intent: Intent?): HeadlessJsTaskConfig? = null
  override fun onBind(intent: Intent): IBinder? = null

  companion object {
    @JvmStatic fun acquireWakeLockNow(context: Context) {}
  }
}

interface ReactHost {
  val currentReactContext: ReactContext?
}

interface ReactApplication {
  val reactHost: ReactHost?
}
