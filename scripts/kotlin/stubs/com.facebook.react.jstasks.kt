package com.facebook.react.jstasks

import com.facebook.react.bridge.ReactContext
import com.facebook.react.bridge.WritableMap

class HeadlessJsTaskConfig(taskKey: String, data: WritableMap, timeout: Long = 0, isAllowedInForeground: Boolean = false)

class HeadlessJsTaskContext {
  fun startTask(taskConfig: HeadlessJsTaskConfig) = 0
  fun finishTask(taskId: Int) {}

  companion object {
    fun getInstance(context: ReactContext) = HeadlessJsTaskContext()
  }
}
