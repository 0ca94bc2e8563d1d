package com.talinkora.calls

import android.app.Activity
import android.content.Context
import android.os.Bundle
import expo.modules.core.interfaces.Package
import expo.modules.core.interfaces.ReactActivityLifecycleListener

/** Found by its import: Expo adds every such class of a module to the app's activity. */
class CallsPackage : Package {
  override fun createReactActivityLifecycleListeners(activityContext: Context) =
    listOf(object : ReactActivityLifecycleListener {
      override fun onCreate(activity: Activity, savedInstanceState: Bundle?) = AppScreen.created(activity)
      override fun onPause(activity: Activity) = AppScreen.tellPip(activity)
      override fun onResume(activity: Activity) = AppScreen.tellPip(activity)
    })
}
