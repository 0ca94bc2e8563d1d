package com.facebook.react.bridge

abstract class ReactContext : android.content.Context()

interface WritableMap

object Arguments {
  fun createMap(): WritableMap = object : WritableMap {}
  fun fromBundle(bundle: android.os.Bundle): WritableMap = createMap()
}
