// A device takes the place of another. Tried again after a lost answer, the servers would only say that the new one is
// in use: where it hangs tells more.
import { dataOf, type Envelope, type Reply } from '@/common/commonRequest'
import { sentOnce } from '@/common/once'

type Answer<Data> = Promise<Reply<Envelope<Data | null>>>

export const exchange = <Data>(
  { old, taking }: { old?: string; taking: string },
  detail: () => Answer<{ address?: string }>,
  send: () => Answer<Data>,
) =>
  sentOnce(
    () => ({ about: `${taking} in place of ${old}`, look: async () => [(await dataOf(detail()))?.address ?? ''] }),
    send,
  )()
