// The devices that a move order takes to another place.

/** A device where it hangs now, whole as the servers gave it. */
export interface OriginDevice {
  snCode: string
  sourcePosition?: string | null
  sourceGender?: number | null
  deviceType?: number | null
}

/** A place to which a device can go. Places of different kinds may bear the same id. */
export interface TargetPosition {
  targetPositionId: number | string
  targetPositionType?: number | string | null
  targetPosition?: string | null
  targetGender?: number | null
  /** What hangs there now. */
  targetSourceSnCode?: string | null
}

/** It has a target when that has an id. */
export type MoveLine = OriginDevice & { [Field in keyof TargetPosition]?: TargetPosition[Field] | null }

/** How the place of either is told. */
export const sourceLabel = ({ sourcePosition: name, sourceGender: gender, snCode }: OriginDevice) => ({
  name,
  gender,
  snCode,
})
export const targetLabel = ({
  targetPosition: name,
  targetGender: gender,
  targetSourceSnCode: snCode,
}: Partial<MoveLine>) => ({
  name,
  gender,
  snCode,
})

export const targetOf = ({
  targetPosition,
  targetPositionId,
  targetPositionType,
  targetSourceSnCode,
  targetGender,
}: TargetPosition) => ({ targetPosition, targetPositionId, targetPositionType, targetSourceSnCode, targetGender })

export const noTarget = {
  targetPosition: null,
  targetPositionId: null,
  targetPositionType: null,
  targetSourceSnCode: null,
}

export const isSamePlace = (one: TargetPosition, other?: TargetPosition) =>
  one.targetPositionId === other?.targetPositionId && one.targetPositionType === other.targetPositionType

/** Others of its type that go to the same place as a device; whether there is room for them the servers decide. */
export const besides = (line: MoveLine, lines: readonly MoveLine[]) =>
  lines
    .filter(
      other =>
        other !== line &&
        other.deviceType === line.deviceType &&
        line.targetPositionId &&
        isSamePlace(line as TargetPosition, other as TargetPosition),
    )
    .map(({ snCode }) => snCode)

/** The devices or the places of a site, floor by floor. */
export interface SiteBuilding<Entry> {
  buildingId: number | string
  buildingName: string
  floorDetails?: { floorName: string; deviceDetails?: Entry[] | null }[] | null
}
export const entriesOf = <Entry>(buildings: readonly SiteBuilding<Entry>[]) =>
  buildings.flatMap(({ floorDetails }) => (floorDetails ?? []).flatMap(({ deviceDetails }) => deviceDetails ?? []))
