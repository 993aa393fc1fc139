import { openLayer } from '@/framework/dialogs'
import type { CodeKind } from '@/platform/codes'
import { mayUse } from '@/utils/getPermission'

interface Options {
  /** Which codes count; others are overlooked. */
  kind?: CodeKind
  /** Whether a picture from the album will do. */
  album?: boolean
}

/** Reads one code with the camera; nothing when the user goes back. */
export async function scanCode(options: Options = {}) {
  if (!(await mayUse('CAMERA'))) return
  const { default: ScanLayer } = await import('./ScanLayer.vue')
  return openLayer<string>(ScanLayer, options)
}
