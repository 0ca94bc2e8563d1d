package com.facebook.react.modules.network

fun interface CustomClientBuilder {
  fun apply(builder: okhttp3.OkHttpClient.Builder)
}

class NetworkingModule {
  companion object {
    fun setCustomClientBuilder(ccb: CustomClientBuilder?) {}
  }
}
