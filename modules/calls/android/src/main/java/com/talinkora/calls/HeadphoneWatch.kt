package com.talinkora.calls

import android.content.BroadcastReceiver
import android.content.Context
import android.content.Intent
import android.content.IntentFilter
import android.media.AudioManager

/** Tells when headphones are pulled out or switched off, just before their sound would go on aloud. */
internal class HeadphoneWatch(private val context: Context, private val tell: () -> Unit) : BroadcastReceiver() {
  init {
    context.registerReceiver(this, IntentFilter(AudioManager.ACTION_AUDIO_BECOMING_NOISY))
  }

  fun stop() = context.unregisterReceiver(this)

  override fun onReceive(context: Context, intent: Intent) = tell()
}
