package com.talinkora.calls

import android.app.Notification
import android.app.NotificationChannel
import android.app.NotificationManager
import android.app.PendingIntent
import android.content.Context
import android.content.Intent
import android.media.AudioAttributes
import android.media.AudioManager
import android.media.RingtoneManager
import android.os.Build
import androidx.core.app.NotificationCompat
import androidx.core.app.Person
import androidx.core.graphics.drawable.IconCompat

internal object CallNotifications {
  private const val INCOMING = "calls"
  private const val ONGOING = "ongoing-calls"
  private const val INCOMING_ID = 1
  private const val FLAGS = PendingIntent.FLAG_UPDATE_CURRENT or PendingIntent.FLAG_IMMUTABLE
  private val VIBRATION = longArrayOf(0, 1000, 1000)

  private fun manager(context: Context) =
    context.getSystemService(Context.NOTIFICATION_SERVICE) as NotificationManager

  fun ensureChannels(context: Context) {
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.O) return
    val high = NotificationManager.IMPORTANCE_HIGH
    val incoming = NotificationChannel(INCOMING, context.getString(R.string.calls_channel), high)
    val ringtone = AudioAttributes.Builder().setUsage(AudioAttributes.USAGE_NOTIFICATION_RINGTONE).build()
    incoming.setSound(RingtoneManager.getDefaultUri(RingtoneManager.TYPE_RINGTONE), ringtone)
    incoming.vibrationPattern = VIBRATION
    incoming.enableVibration(true)
    val low = NotificationManager.IMPORTANCE_LOW
    val ongoing = NotificationChannel(ONGOING, context.getString(R.string.calls_ongoing_channel), low)
    manager(context).createNotificationChannels(listOf(incoming, ongoing))
  }

  /** Whether the member lets calls ring outside the app. */
  fun mayRing(context: Context): Boolean {
    ensureChannels(context)
    if (!manager(context).areNotificationsEnabled()) return false
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.O) return true
    return manager(context).getNotificationChannel(INCOMING).importance != NotificationManager.IMPORTANCE_NONE
  }

  fun showIncoming(context: Context, connection: Connection) {
    ensureChannels(context)
    val call = connection.call
    val ring = ringIntent(context, RingActivity.intent(context, call))
    val answer = ringIntent(context, RingActivity.intent(context, call).setAction(RingActivity.ANSWER))
    val decline = endIntent(context, call, CallActionReceiver.DECLINE)
    val text = if (call.isVideo) R.string.calls_incoming_video else R.string.calls_incoming_audio
    val plain = builder(context, INCOMING, call, text)
      .setPriority(NotificationCompat.PRIORITY_MAX)
      // For Android 7, which has no channels.
      .setSound(RingtoneManager.getDefaultUri(RingtoneManager.TYPE_RINGTONE), AudioManager.STREAM_RING)
      .setVibrate(VIBRATION)
      .setFullScreenIntent(ring, true)
      // Android 14 drops the full screen where the member forbids it; a tap still has to open something.
      .setContentIntent(ring)
      .setTimeoutAfter(Calls.RING_LIMIT_MS)
    try {
      val style = NotificationCompat.CallStyle.forIncomingCall(person(connection), decline, answer)
      post(context, call, plain.setStyle(style.setIsVideo(call.isVideo)).build())
    } catch (refused: IllegalArgumentException) {
      // Some makers' systems take the full screen away, and then refuse what is drawn as a call.
      plain.setStyle(null)
        .addAction(0, context.getString(R.string.calls_decline), decline)
        .addAction(0, context.getString(R.string.calls_answer), answer)
      post(context, call, plain.build())
    }
  }

  private fun post(context: Context, call: Call, notification: Notification) {
    // Rings until it is answered or taken away.
    notification.flags = notification.flags or Notification.FLAG_INSISTENT
    manager(context).notify(call.callId, INCOMING_ID, notification)
  }

  /** Known also to a process that started after the call began to ring. */
  fun isRinging(context: Context, callId: String) =
    manager(context).activeNotifications.any { it.tag == callId && it.id == INCOMING_ID }

  fun cancelIncoming(context: Context, callId: String) = manager(context).cancel(callId, INCOMING_ID)

  fun ongoing(context: Context, connection: Connection): Notification {
    ensureChannels(context)
    val (call, stage) = connection.call to connection.stage
    val text = when (stage) {
      Stage.DIALING -> R.string.calls_outgoing
      Stage.GROUP -> R.string.calls_group
      else -> R.string.calls_ongoing
    }
    val notification = builder(context, ONGOING, call, text)
      .setContentIntent(PendingIntent.getActivity(context, 0, appIntent(context), FLAGS))
      .setForegroundServiceBehavior(NotificationCompat.FOREGROUND_SERVICE_IMMEDIATE)
      .setWhen(System.currentTimeMillis() - connection.ageMs)
      .setUsesChronometer(stage == Stage.ACTIVE || stage == Stage.GROUP)
    // Nobody listens for the end of a group call out here: it is left inside the app.
    if (stage != Stage.GROUP) {
      val hangUp = endIntent(context, call, CallActionReceiver.HANG_UP)
      notification.setStyle(NotificationCompat.CallStyle.forOngoingCall(person(connection), hangUp))
    }
    return notification.build()
  }

  private fun builder(context: Context, channel: String, call: Call, text: Int) =
    NotificationCompat.Builder(context, channel)
      .setSmallIcon(icon(context))
      .setContentTitle(nameOf(call))
      .setContentText(context.getString(text))
      .setCategory(NotificationCompat.CATEGORY_CALL)
      .setVisibility(NotificationCompat.VISIBILITY_PUBLIC)
      .setOngoing(true)

  /** The app's own, which expo-notifications puts there. */
  private fun icon(context: Context): Int {
    val own = context.resources.getIdentifier("notification_icon", "drawable", context.packageName)
    return if (own != 0) own else R.drawable.ic_notification
  }

  private fun person(connection: Connection): Person {
    val person = Person.Builder().setName(nameOf(connection.call)).setImportant(true)
    connection.picture?.let { person.setIcon(IconCompat.createWithBitmap(it)) }
    return person.build()
  }

  /** A call without a name would be refused. */
  private fun nameOf(call: Call) = call.callerName.ifEmpty { "Talinkora" }

  fun appIntent(context: Context): Intent =
    checkNotNull(context.packageManager.getLaunchIntentForPackage(context.packageName))

  // Two intents that differ in their extras alone are one to Android, so the buttons differ in their actions.
  private fun ringIntent(context: Context, intent: Intent): PendingIntent =
    PendingIntent.getActivity(context, intent.getStringExtra("callId").hashCode(), intent, FLAGS)

  private fun endIntent(context: Context, call: Call, action: String): PendingIntent {
    val intent = Intent(context, CallActionReceiver::class.java).setAction(action).putExtras(call.toBundle())
    return PendingIntent.getBroadcast(context, call.callId.hashCode(), intent, FLAGS)
  }
}
