package okhttp3

import okio.BufferedSink

class MediaType

class Response

abstract class RequestBody {
  abstract fun contentType(): MediaType?
  open fun contentLength(): Long = -1
  abstract fun writeTo(sink: BufferedSink)
  open fun isOneShot(): Boolean = false
}

class Request(val method: String, val body: RequestBody?) {
  fun newBuilder() = Builder()

  class Builder {
    fun post(body: RequestBody) = this
    fun build() = Request("", null)
  }
}

fun interface Interceptor {
  fun intercept(chain: Chain): Response

  interface Chain {
    fun request(): Request
    fun proceed(request: Request): Response
  }
}

class OkHttpClient {
  class Builder {
    fun addInterceptor(interceptor: Interceptor) = this
  }
}
