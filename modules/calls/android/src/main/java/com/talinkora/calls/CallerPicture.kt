package com.talinkora.calls

import android.graphics.Bitmap
import android.graphics.BitmapFactory
import android.media.ThumbnailUtils
import java.net.URL
import java.util.concurrent.FutureTask
import java.util.concurrent.TimeUnit
import kotlin.concurrent.thread

internal object CallerPicture {
  private const val SIZE = 256

  /** Waits for it a second at most: Android may silence a ringing notification that is shown anew with it. */
  fun load(address: String?): Bitmap? {
    if (address == null) return null
    val loading = FutureTask { read(address) }
    thread { loading.run() }
    return runCatching { loading.get(1, TimeUnit.SECONDS) }.getOrNull()
  }

  /** Made small while it is read: a photo in full size takes more memory than a cheap phone gives. */
  private fun read(address: String): Bitmap? {
    val bytes = URL(address).openStream().use { it.readBytes() }
    val options = BitmapFactory.Options()
    options.inJustDecodeBounds = true
    BitmapFactory.decodeByteArray(bytes, 0, bytes.size, options)
    options.inJustDecodeBounds = false
    options.inSampleSize = minOf(options.outWidth, options.outHeight) / SIZE
    val picture = BitmapFactory.decodeByteArray(bytes, 0, bytes.size, options)
    return ThumbnailUtils.extractThumbnail(picture, SIZE, SIZE)
  }
}
