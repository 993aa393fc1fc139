// Records what the user says, as MP3, which every phone and desk can play.

const sampleRate = 16_000 // enough for a voice

async function asMp3(recorded: Blob) {
  const { createMp3Encoder } = await import('wasm-media-encoders')
  const encoder = await createMp3Encoder()
  encoder.configure({ sampleRate, channels: 1, bitrate: 32 })
  const sound = await new OfflineAudioContext(1, 1, sampleRate).decodeAudioData(await recorded.arrayBuffer())
  // The encoder gives out the same memory each time.
  const parts = [encoder.encode([sound.getChannelData(0)]).slice(), encoder.finalize().slice()]
  return new File(parts, 'voice.mp3', { type: 'audio/mpeg' })
}

export interface Recording {
  stop(): Promise<File>
}

/** Rejects when there is no microphone, or the user has refused it. */
export async function startRecording(): Promise<Recording> {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
  const recorder = new MediaRecorder(stream)
  const parts: Blob[] = []
  recorder.ondataavailable = ({ data }) => parts.push(data)
  const ended = new Promise<void>(resolve => (recorder.onstop = () => resolve()))
  recorder.start()
  return {
    async stop() {
      recorder.stop()
      await ended
      stream.getTracks().forEach(track => track.stop())
      return asMp3(new Blob(parts))
    },
  }
}
