// Files that go with a record, in the phone's own viewer and on their way to somebody else.
import '../support/android'
import { expect, test, vi } from 'vitest'
import { atServers, openApp, page, said, trouble } from '../support/app'
import { plugins } from '../support/phone'

const text = (words: string) => page.top().getByText(words, { exact: true }).first()

async function openContract() {
  await openApp('/pages/common/aboutUs/aboutUs', 'agent')
  // The id is taken from the servers' own data, so the test does not rely on a fixed number.
  const [{ id }] = await atServers(world => world.of<{ id: number }[]>('contracts'))
  await openApp(`/pages/common/contract/children/contractDetail?id=${id}`, 'agent')
}

test('a document opens in the viewer; the user learns when it can’t be fetched or shown', async () => {
  // Returns an address made from the path it was given. The viewer must receive exactly that
  // address, with a neutral file name that keeps only the extension.
  const writeFile = vi.fn(({ path }: { path: string }) => ({ uri: `file:///cache/${path}` }))
  const openDocumentFromLocalPath = vi.fn()
  plugins.Filesystem = { writeFile }
  plugins.FileViewer = { openDocumentFromLocalPath }
  await openContract()
  const fetch = vi.spyOn(window, 'fetch')
  await text('设备清单.csv').click()
  await expect.poll(() => openDocumentFromLocalPath.mock.calls).toEqual([[{ path: 'file:///cache/document.csv' }]])
  const { data } = writeFile.mock.calls[0][0] as unknown as { data: string }
  // `atob` gives one character for each byte. Only turned back into bytes and read as UTF-8 do the
  // Chinese words come out right.
  expect(new TextDecoder().decode(Uint8Array.from(atob(data), sign => sign.charCodeAt(0)))).toContain('泡沫洗手机,6')
  // The range from ! to ~ is printable ASCII without the space, so the Chinese name has to be
  // percent-encoded before the request.
  expect(fetch.mock.calls.at(-1)?.[0]).toMatch(/^[!-~]+$/)

  // The two failures get different messages: the viewer rejects after the file was stored, whereas
  // below the storing itself throws.
  openDocumentFromLocalPath.mockRejectedValueOnce(new Error('no app for it'))
  await text('设备清单.csv').click()
  await said('该格式暂不支持预览')
  writeFile.mockImplementationOnce(() => {
    throw new Error('no room left')
  })
  await text('设备清单.csv').click()
  await said('文件下载失败')
})

test('a file that may be anything is not handed to the phone, whatever it is called', async () => {
  const openDocumentFromLocalPath = vi.fn()
  plugins.Filesystem = { writeFile: ({ path }: { path: string }) => ({ uri: `file:///cache/${path}` }) }
  plugins.FileViewer = { openDocumentFromLocalPath }
  // The name says pdf but the address ends in apk. The address decides, so the viewer must not be
  // called.
  const files = [{ fileId: 1, fileName: '租赁合同.pdf', fileUrl: 'http://x.test/contract.apk' }]
  await trouble('/contract/detail', { body: { code: 0, data: { contractName: '租赁', files } } })
  await openApp('/pages/common/contract/children/contractDetail?id=1', 'agent')
  await text('租赁合同.pdf').click()
  await said('该格式暂不支持预览')
  expect(openDocumentFromLocalPath).not.toHaveBeenCalled()
})

test('a file is shared as a link that every phone can read; who changes their mind hears nothing', async () => {
  const share = vi.fn()
  plugins.Share = { share }
  await openContract()
  // The last of these entries belongs to 设备清单.csv, as the shared title shows further down.
  const toShare = page.top().getByText('分享到微信').last()
  // The text of the error separates the cases: a cancelled share is passed over, while
  // 'Unsupported url' at the end is reported as a failure.
  share.mockRejectedValueOnce(new Error('Share canceled'))
  await toShare.click()
  await toShare.click()
  await said('分享成功')
  expect(share).toHaveBeenCalledTimes(2)
  // The second call, since the first was the cancelled one.
  const { url, title, text } = share.mock.calls[1][0] as Record<string, string>
  expect([title, text]).toEqual(['设备清单.csv', '设备清单.csv'])
  // Printable ASCII from start to end, with the extension kept: no space or Chinese character that
  // another app might cut the link at.
  expect(url).toMatch(/^http[!-~]+\.csv$/)
  share.mockRejectedValueOnce(new Error('Unsupported url'))
  await toShare.click()
  await said('分享失败')
})
