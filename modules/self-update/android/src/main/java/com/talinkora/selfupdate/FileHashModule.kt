package com.talinkora.selfupdate

import expo.modules.kotlin.exception.CodedException
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.File
import java.net.URI
import java.security.MessageDigest
import java.util.concurrent.ConcurrentHashMap

private const val CHUNK_BYTES = 1 shl 20

/** The other end of `platform/file-hash.ts`. */
class FileHashModule : Module() {
  private val running: MutableSet<String> = ConcurrentHashMap.newKeySet()

  override fun definition() = ModuleDefinition {
    Name("TalinkoraFileHash")
    Events("progress")

    // A large file takes long, and all modules share the one queue that is the default: calls would wait for it.
    AsyncFunction("sha256File") { uri: String, jobId: String ->
      running.add(jobId)
      try {
        sha256(File(URI(uri)), jobId)
      } finally {
        running.remove(jobId)
      }
    }.runOnQueue(appContext.backgroundCoroutineScope)
    Function("cancel") { jobId: String -> running.remove(jobId) }
  }

  private fun sha256(file: File, jobId: String): String {
    val digest = MessageDigest.getInstance("SHA-256")
    val total = file.length()
    val chunk = ByteArray(CHUNK_BYTES)
    var hashed = 0L
    file.inputStream().use { input ->
      while (true) {
        val count = input.read(chunk)
        if (jobId !in running) throw CodedException("ERR_HASH_CANCELLED", "The job was cancelled", null)
        if (count < 0) break
        digest.update(chunk, 0, count)
        hashed += count
        val progress = mapOf("jobId" to jobId, "bytesHashed" to hashed.toDouble(), "totalBytes" to total.toDouble())
        sendEvent("progress", progress)
      }
    }
    return digest.digest().joinToString("") { "%02x".format(it) }
  }
}
