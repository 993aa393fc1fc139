// Pictures that go with work orders and bills.
import { files, keepFile } from '../files'
import { mall, refuse } from '../server'

// Both kinds of picture go through the same handler and are kept the same way.
for (const name of ['orderCertificate', 'deliverCertificate']) {
  mall.post(`/uploadFile/${name}`, ({ world, files: { image } }) =>
    image ? keepFile(world, image) : refuse('请选择图片'),
  )
}
for (const name of ['deleteOrderCertificate', 'deleteDeliverCertificate']) {
  mall.get(`/uploadFile/${name}`, ({ world, query }) => {
    // The query brings the id as text, so the stored id is turned into text for the comparison. A
    // result of -1 has to be refused before splice, which would take it as the last file.
    const place = files(world).findIndex(({ fileId }) => String(fileId) === query.fileId)
    if (place < 0) refuse('图片不存在')
    files(world).splice(place, 1)
  })
}
