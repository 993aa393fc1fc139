// The camera at the phone's back, as a stream, with its light.

export const openCamera = () =>
  navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'environment', width: { ideal: 1280 }, height: { ideal: 720 } },
  })

export const closeCamera = (stream?: MediaStream) => stream?.getTracks().forEach(track => track.stop())

/** Switches the light; false when the camera has none. */
export async function switchTorch(stream: MediaStream | undefined, torch: boolean) {
  const track = stream?.getVideoTracks()[0]
  const abilities = track?.getCapabilities?.() as { torch?: boolean } | undefined
  if (!abilities?.torch) return false
  await track!.applyConstraints({ advanced: [{ torch } as MediaTrackConstraintSet] })
  return true
}
