import { expect } from 'vitest'
import { eventually, page, sentTo, trouble } from './app'

/** Does something whose answer is lost, as is that to the app's look at what has become of it. */
export async function lose(path: string, look: string, act: () => Promise<unknown>) {
  const asked = async (path: string) => (await sentTo(path)).length
  const before = await asked(path)
  await trouble(path, { lost: true, delay: 500 })
  await act()
  await eventually(async () => expect(await asked(path)).toBe(before + 1))
  const looks = await asked(look)
  await trouble(look, { status: 500 })
  await eventually(async () => expect(await asked(look)).toBeGreaterThan(looks))
  await trouble(path)
  await trouble(look)
  await eventually(() => expect(page.getByRole('status').query()).toBeNull())
}
