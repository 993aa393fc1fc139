// Records what the user says.

/** In the form that the phone records by itself. */
const type = () => ['audio/mp4', 'audio/webm'].find(type => MediaRecorder.isTypeSupported(type))

export interface Recording {
  stop(): Promise<File>
}

/** Rejects when there is no microphone, or the user has refused it. */
export async function startRecording(): Promise<Recording> {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
  const recorder = new MediaRecorder(stream, { mimeType: type() })
  const parts: Blob[] = []
  recorder.ondataavailable = ({ data }) => parts.push(data)
  const ended = new Promise<File>(resolve => {
    recorder.onstop = () => {
      stream.getTracks().forEach(track => track.stop())
      const [mime] = recorder.mimeType.split(';')
      resolve(new File(parts, `voice.${mime === 'audio/mp4' ? 'm4a' : 'webm'}`, { type: mime }))
    }
  })
  recorder.start()
  return {
    stop() {
      recorder.stop()
      return ended
    },
  }
}
