package expo.modules.kotlin

class AppContext {
  val reactContext: android.content.Context? = null
  val throwingActivity: android.app.Activity get() = throw IllegalStateException()
  val backgroundCoroutineScope: kotlinx.coroutines.CoroutineScope get() = throw IllegalStateException()
}

interface Promise {
  fun resolve(value: Any?)
  fun resolve() = resolve(null)
  fun reject(code: String?, message: String?, cause: Throwable?)
}
