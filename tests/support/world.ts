// This test file's own world at the stand-in servers.
import { inject } from 'vitest'

const name = `w${crypto.randomUUID().slice(0, 8)}`
export const ports = inject('ports')
export const hostAt = (port: number) => `${name}.localhost:${port}`
export const control = `http://${hostAt(ports.control)}/${inject('controlKey')}`
