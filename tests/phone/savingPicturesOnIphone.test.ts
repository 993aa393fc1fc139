/*
 * Saves pictures on an iPhone, where they are written to a cache file and its address is given to
 * the share sheet. The first table covers how the sheet can end, the second how the type of the
 * data becomes the extension of the file.
 */
import '../support/ios'
import { expect, test, vi } from 'vitest'
import { savePicture } from '@/platform/media/pictures'
import { plugins } from '../support/phone'

plugins.Filesystem = { writeFile: ({ path }) => ({ uri: `file:///cache/${path}` }) }
/**
 * The type image/svg+xml ends up as the extension svg, without "+xml".
 */
const picture = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg"/>')}`

// The sheet tells by an error that the user closed it; that one counts as false, any other is
// passed on.
test.for([
  ['has kept it', undefined],
  ['has changed their mind', 'Share canceled'],
  ['finds no place for it', 'Error sharing item'],
] as const)('a picture goes to the sheet that knows the album; the user %s', async ([, refusal]) => {
  const share = vi.fn(() => {
    if (refusal) throw new Error(refusal)
  })
  plugins.Share = { share }
  const saved = savePicture(picture)
  if (refusal === 'Error sharing item') await expect(saved).rejects.toThrow()
  // It can't be told whether the album was the place.
  else expect(await saved).toBe(false)
  expect(share).toHaveBeenCalledWith({ files: ['file:///cache/Velmora.svg'] })
})

// Parameters after the type are cut off, and a type that names no picture falls back to jpeg.
test.for([
  ['image/png;charset=utf-8', 'png'],
  ['application/octet-stream', 'jpeg'],
])('a picture that comes as %s is one for the sheet', async ([type, extension]) => {
  const share = vi.fn()
  plugins.Share = { share }
  const fetch = vi.spyOn(window, 'fetch')
  await savePicture(`data:${type},图片`)
  // Older systems fetch nothing else.
  expect(fetch.mock.lastCall?.[0]).toMatch(/^[!-~]+$/)
  expect(share).toHaveBeenCalledWith({ files: [`file:///cache/Velmora.${extension}`] })
})
