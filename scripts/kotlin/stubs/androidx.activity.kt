package androidx.activity

import androidx.core.app.PictureInPictureModeChangedInfo
import androidx.core.util.Consumer

open class ComponentActivity : android.app.Activity() {
  fun addOnPictureInPictureModeChangedListener(listener: Consumer<PictureInPictureModeChangedInfo>) {}
}
