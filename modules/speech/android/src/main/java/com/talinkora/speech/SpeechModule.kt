package com.talinkora.speech

import android.speech.tts.TextToSpeech
import android.speech.tts.UtteranceProgressListener
import android.speech.tts.Voice
import expo.modules.kotlin.Promise
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.util.Locale
import java.util.concurrent.ConcurrentHashMap

/**
 * The other end of `platform/speech.ts`. The voice lives as long as the app's JavaScript: Expo's own is shut down with
 * the first activity and stays silent in the next one.
 */
class SpeechModule : Module() {
  private val phrases = ConcurrentHashMap<String, Promise>()
  private var count = 0
  @Volatile private var voice: TextToSpeech? = null

  override fun definition() = ModuleDefinition {
    Name("TalinkoraSpeech")

    /** Fails where the phone has no speech; the next call tries again. */
    AsyncFunction("start") { promise: Promise -> if (voice != null) promise.resolve() else start(promise) }
      // There it also answers, so not before `started` is known.
      .runOnQueue(Queues.MAIN)
    /** Gives up a voice whose engine has gone, after an update of its own for example: the next start makes a new one. */
    AsyncFunction("stop") {
      voice?.takeIf { it.stop() != TextToSpeech.SUCCESS }?.let { gone ->
        voice = null
        gone.shutdown()
      }
    }
    /** Ends with the phrase, in whatever way. */
    AsyncFunction("speak") { text: String, rate: Float, promise: Promise ->
      val id = "${++count}"
      phrases[id] = promise
      // Each time, as a Russian voice may have been installed since.
      voice?.language = Locale("ru", "RU")
      voice?.setSpeechRate(rate)
      val phrase = text.take(TextToSpeech.getMaxSpeechInputLength())
      if (voice?.speak(phrase, TextToSpeech.QUEUE_FLUSH, null, id) != TextToSpeech.SUCCESS) ended(id)
    }
    AsyncFunction("languages") { voice?.voices?.filterIsInstance<Voice>().orEmpty().map { it.locale.toLanguageTag() } }
    OnDestroy { voice?.shutdown() }
  }

  private fun start(promise: Promise) {
    var started: TextToSpeech? = null
    started = TextToSpeech(checkNotNull(appContext.reactContext)) { status ->
      if (status != TextToSpeech.SUCCESS) return@TextToSpeech promise.reject("ERR_NO_SPEECH", "No speech", null)
      if (voice == null) {
        started?.setOnUtteranceProgressListener(listener)
        voice = started
      } else {
        // Asked for twice at once: a second voice would talk over the first.
        started?.shutdown()
      }
      promise.resolve()
    }
  }

  private fun ended(id: String) {
    phrases.remove(id)?.resolve()
  }

  private val listener = object : UtteranceProgressListener() {
    override fun onStart(id: String) {}
    override fun onDone(id: String) = ended(id)
    override fun onStop(id: String, interrupted: Boolean) = ended(id)
    @Deprecated("Deprecated in Java") override fun onError(id: String) = ended(id)
  }
}
