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

/** What carries the app's requests, its transfers and its pictures. */
object HttpClients : OkHttpClientFactory {
  override fun createNewNetworkModuleClient(): OkHttpClient =
    OkHttpClientProvider.createClientBuilder()
      // Over HTTP/2 all requests share a connection: when it dies in silence, the app is offline
      // until it is started anew.
      .protocols(listOf(Protocol.HTTP_1_1))
      // Many servers end an idle connection after 5 s, and a write over an ended one fails.
      .connectionPool(ConnectionPool(5, 3, TimeUnit.SECONDS))
      .connectTimeout(10, TimeUnit.SECONDS)
      .dns(Ipv4First)
      .addNetworkInterceptor(BodiesOnce)
      .build()
}

/** There is Wi-Fi whose IPv6 leads nowhere. */
private object Ipv4First : Dns {
  override fun lookup(hostname: String): List<InetAddress> =
    Dns.SYSTEM.lookup(hostname).sortedBy { it is Inet6Address }
}

/**
 * When a connection breaks, or the server asks to try again, OkHttp repeats a request by itself. The
 * server may have acted already: a request with a body is the app's to repeat.
 */
private object BodiesOnce : Interceptor {
  override fun intercept(chain: Interceptor.Chain): Response {
    val request = chain.request()
    if (request.body == null) return chain.proceed(request)
    try {
      val answer = chain.proceed(request)
      // It repeats nothing for which it would have to wait.
      return if (answer.code == 408 || answer.code == 503) {
        answer.newBuilder().header("Retry-After", "1").build()
      } else {
        answer
      }
    } catch (error: IOException) {
      if (chain.call().isCanceled()) throw error
      // Nor when the protocol was at fault.
      throw ProtocolException(error.message).apply { initCause(error) }
    }
  }
}
