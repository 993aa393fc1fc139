import { openLayer } from '@/framework/dialogs'
import type { CodeKind } from '@/platform/codes'
import { mayUse } from '@/utils/getPermission'

interface Options {
  /** Which codes count; others are overlooked. */
  kind?: CodeKind
  /** Whether a picture from the album will do. */
  album?: boolean
}

let opening = false

/** Reads one code with the camera; nothing when the user goes back. A second tap opens no second camera. */
export async function scanCode(options: Options = {}) {
  if (opening) return
  opening = true
  let code: Promise<string | undefined>
  try {
    if (!(await mayUse('CAMERA'))) return
    const { default: ScanLayer } = await import('./ScanLayer.vue')
    code = openLayer<string>(ScanLayer, options)
  } finally {
    opening = false
  }
  return code
}
