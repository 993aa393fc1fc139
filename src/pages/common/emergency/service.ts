// Asks whether the service runs again. Nothing is reported and nobody is told when no answer comes: that is expected here.
import axios from 'axios'
import { succeeded, type Envelope } from '@/common/commonRequest'
import { GLOBAL } from '@/common/config'
import { service } from '@/common/services'
import { giveUpAfter } from '@/platform/network'

const patience = 5000
const client = axios.create({ timeout: patience })
const ask = <Body>(url: string) => client.get<Body | null>(url, { signal: giveUpAfter(patience) })

/** "broken": the servers are there, but answer with an error. */
export async function serviceState(): Promise<'runs' | 'stopped' | 'broken'> {
  try {
    const { data } = await ask<{ success?: boolean; data?: unknown }>(GLOBAL.emergencyServer)
    return data?.success === true && data.data === 'true' ? 'runs' : 'stopped'
  } catch {
    // Who knows it first may itself be out of reach.
  }
  try {
    const reply = await ask<Envelope>(service.common.alYunVerify)
    return succeeded(reply as never) && String(reply.data?.data) === 'true' ? 'runs' : 'stopped'
  } catch (failure) {
    return axios.isAxiosError(failure) && failure.response ? 'broken' : 'stopped'
  }
}
