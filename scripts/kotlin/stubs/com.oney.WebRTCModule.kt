package com.oney.WebRTCModule

class WebRTCModuleOptions {
  var enableMediaProjectionService = false

  companion object {
    fun getInstance() = WebRTCModuleOptions()
  }
}
