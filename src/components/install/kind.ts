// What the install forms of the kinds of device differ in.
import { get, quietDataOf, type Envelope, type Reply } from '@/common/commonRequest'
import { direct } from '@/common/services'
import type { CascadeOptions, Place, placeOf } from './useLocationCascade'

export interface InstallKind extends CascadeOptions {
  /** What its users call a site. */
  site: '站点' | '物业站点'
  /** The install that the servers hold: it is there to be read until the user wants to change it. */
  stored?(): Promise<Partial<Place> | undefined>
  /** A record that tells its place, ready to be changed. */
  known?(): Promise<Parameters<typeof placeOf>[0] | null>
  /** Under this name the phone keeps the last record that was sent; the next device's form begins with its restroom. */
  memory: string
  /** Takes the record. */
  url: string
  /** `floorIds` is the floor's place in its list. */
  record(place: Place & { floorIds: number }): object
  /** What else has to be filled in. */
  missing?(place: Place): string | undefined
  /** A question before the record is sent. */
  question?(place: Place): string | undefined
  online: {
    send(): Promise<Reply<Envelope<string | null>>>
    /** Said on success; without it the servers' own words. */
    done?: string
    /** Milliseconds until the page closes then. */
    after: number
    /** Said on a refusal without a reason. */
    refused?: string
    /** A refusal ends the question; otherwise the user can try again. */
    once?: boolean
  }
}

/** The install that the servers hold of a dispenser or an air detector. */
export async function storedInstall<Install = Partial<Place>>(device: { snCode?: string; type?: string }) {
  return (await quietDataOf(get<Envelope<Install>>(direct.maintain.getInstall, device))) ?? undefined
}
