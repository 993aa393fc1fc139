// Pictures under addresses of their own: where several are joined in one text, they can't be texts themselves.
import { files, type FileRecord } from '../files'
import { mall, worldOf } from '../server'

export const nameOf = ({ fileId }: FileRecord) => `${fileId}.jpg`
export const addressOf = (origin: string, file: FileRecord) => `${origin}/picture/${nameOf(file)}`

mall.app.get('/picture/:name', c => {
  const file = files(worldOf(c.req.header('host'))).find(file => nameOf(file) === c.req.param('name'))
  const [, type, content] = file?.url.match(/^data:([^;]+);base64,(.*)$/) ?? []
  return content ? c.body(Buffer.from(content, 'base64'), 200, { 'Content-Type': type }) : c.notFound()
})
