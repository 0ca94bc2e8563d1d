package com.talinkora.calls

import android.content.Context
import android.net.ConnectivityManager
import android.net.Network
import android.net.NetworkCapabilities
import android.os.Build

/** Tells which kind of network the phone uses, at once and at each change. */
internal class NetworkWatch(context: Context, private val tell: (transport: String) -> Unit) :
  ConnectivityManager.NetworkCallback() {
  private val networks = context.getSystemService(Context.CONNECTIVITY_SERVICE) as ConnectivityManager
  private var last: String? = null

  init {
    networks.registerDefaultNetworkCallback(this)
  }

  fun stop() = networks.unregisterNetworkCallback(this)

  /** Newer systems tell the first capabilities themselves. */
  override fun onAvailable(network: Network) {
    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.O) return
    networks.getNetworkCapabilities(network)?.let { onCapabilitiesChanged(network, it) }
  }

  override fun onCapabilitiesChanged(network: Network, capabilities: NetworkCapabilities) = changed(
    when {
      capabilities.hasTransport(NetworkCapabilities.TRANSPORT_WIFI) -> "wifi"
      capabilities.hasTransport(NetworkCapabilities.TRANSPORT_CELLULAR) -> "cellular"
      capabilities.hasTransport(NetworkCapabilities.TRANSPORT_ETHERNET) -> "ethernet"
      else -> "other"
    },
  )

  override fun onLost(network: Network) = changed("none")

  private fun changed(transport: String) {
    if (transport == last) return
    last = transport
    tell(transport)
  }
}
