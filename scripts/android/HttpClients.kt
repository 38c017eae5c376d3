package com.workphone

import com.facebook.react.modules.network.OkHttpClientFactory
import com.facebook.react.modules.network.OkHttpClientProvider
import java.io.IOException
import java.net.Inet6Address
import java.net.InetAddress
import java.net.ProtocolException
import java.util.concurrent.TimeUnit
import okhttp3.ConnectionPool
import okhttp3.Dns
import okhttp3.Interceptor
import okhttp3.OkHttpClient
import okhttp3.Protocol
import okhttp3.Response

/** Creates the clients for the app's requests, transfers and pictures. */
object HttpClients : OkHttpClientFactory {
  override fun createNewNetworkModuleClient(): OkHttpClient =
    OkHttpClientProvider.createClientBuilder()
      // Over HTTP/2 all requests share a connection: if it dies silently, the app is offline until
      // it is restarted.
      .protocols(listOf(Protocol.HTTP_1_1))
      // Many servers end an idle connection after 5 s, and a write over an ended one fails.
      .connectionPool(ConnectionPool(5, 3, TimeUnit.SECONDS))
      .connectTimeout(10, TimeUnit.SECONDS)
      .dns(Ipv4First)
      .addNetworkInterceptor(BodiesOnce)
      .build()
}

/** On some Wi-Fi networks IPv6 leads nowhere. */
private object Ipv4First : Dns {
  override fun lookup(hostname: String): List<InetAddress> =
    Dns.SYSTEM.lookup(hostname).sortedBy { it is Inet6Address }
}

/**
 * OkHttp retries a request by itself when the connection breaks or the server asks for it. But the
 * server may have acted already, so only the app may repeat a request with a body.
 */
private object BodiesOnce : Interceptor {
  override fun intercept(chain: Interceptor.Chain): Response {
    val request = chain.request()
    if (request.body == null) return chain.proceed(request)
    try {
      val answer = chain.proceed(request)
      // OkHttp doesn't retry if it is told to wait.
      return if (answer.code == 408 || answer.code == 503) {
        answer.newBuilder().header("Retry-After", "1").build()
      } else {
        answer
      }
    } catch (error: IOException) {
      if (chain.call().isCanceled()) throw error
      // Nor does it retry after this exception.
      throw ProtocolException(error.message).apply { initCause(error) }
    }
  }
}
