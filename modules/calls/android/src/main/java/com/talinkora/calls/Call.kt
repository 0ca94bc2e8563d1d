package com.talinkora.calls

import android.content.Intent
import android.os.Bundle
import expo.modules.kotlin.records.Field
import expo.modules.kotlin.records.Record

/** A call as JavaScript describes it. It travels in the extras of intents, and so outlives the process. */
class Call : Record {
  @Field var callId: String = ""
  @Field var callerName: String = ""
  @Field var kind: String = "audio"
  @Field var avatarUrl: String? = null

  val isVideo get() = kind == "video"

  fun toBundle() = Bundle().also {
    it.putString("callId", callId)
    it.putString("callerName", callerName)
    it.putString("kind", kind)
    it.putString("avatarUrl", avatarUrl)
  }

  companion object {
    fun from(intent: Intent): Call? = intent.getStringExtra("callId")?.let { id ->
      Call().apply {
        callId = id
        callerName = intent.getStringExtra("callerName").orEmpty()
        kind = intent.getStringExtra("kind") ?: "audio"
        avatarUrl = intent.getStringExtra("avatarUrl")
      }
    }
  }
}
