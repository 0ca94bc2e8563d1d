package expo.modules.kotlin

class AppContext {
  val reactContext: android.content.Context? = null
}

interface Promise {
  fun resolve(value: Any?)
  fun resolve() = resolve(null)
  fun reject(code: String?, message: String?, cause: Throwable?)
}
