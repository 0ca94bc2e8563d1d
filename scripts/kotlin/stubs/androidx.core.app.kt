package androidx.core.app

import android.app.Notification
import android.app.PendingIntent
import android.content.Context
import android.net.Uri
import androidx.core.graphics.drawable.IconCompat

class PictureInPictureModeChangedInfo(val isInPictureInPictureMode: Boolean)

class Person {
  class Builder {
    fun setName(name: CharSequence?) = this
    fun setIcon(icon: IconCompat?) = this
    fun setImportant(important: Boolean) = this
    fun build() = Person()
  }
}

class NotificationCompat {
  abstract class Style

  class CallStyle : Style() {
    fun setIsVideo(isVideo: Boolean) = this

    companion object {
      fun forIncomingCall(person: Person, decline: PendingIntent, answer: PendingIntent) = CallStyle()
      fun forOngoingCall(person: Person, hangUp: PendingIntent) = CallStyle()
    }
  }

  class Builder(context: Context, channelId: String) {
    fun addAction(icon: Int, title: CharSequence?, intent: PendingIntent?) = this
    fun setCategory(category: String?) = this
    fun setContentIntent(intent: PendingIntent?) = this
    fun setContentText(text: CharSequence?) = this
    fun setContentTitle(title: CharSequence?) = this
    fun setForegroundServiceBehavior(behavior: Int) = this
    fun setFullScreenIntent(intent: PendingIntent?, highPriority: Boolean) = this
    fun setOngoing(ongoing: Boolean) = this
    fun setPriority(priority: Int) = this
    fun setSmallIcon(icon: Int) = this
    fun setSound(sound: Uri?, streamType: Int) = this
    fun setStyle(style: Style?) = this
    fun setTimeoutAfter(durationMs: Long) = this
    fun setUsesChronometer(uses: Boolean) = this
    fun setVibrate(pattern: LongArray?) = this
    fun setVisibility(visibility: Int) = this
    fun setWhen(time: Long) = this
    fun build() = Notification()
  }

  companion object {
    const val CATEGORY_CALL = "call"
    const val FOREGROUND_SERVICE_IMMEDIATE = 1
    const val PRIORITY_MAX = 2
    const val VISIBILITY_PUBLIC = 1
  }
}
