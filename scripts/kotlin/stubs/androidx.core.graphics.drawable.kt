package androidx.core.graphics.drawable

class IconCompat {
  companion object {
    fun createWithBitmap(bits: android.graphics.Bitmap) = IconCompat()
  }
}
