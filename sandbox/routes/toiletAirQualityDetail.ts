// Air detectors.
import { airDetectors, type AirDetector } from '../airDetectors'
import { liveLists } from '../liveDevices'
import { spotName } from '../places'
import { business } from '../server'

const lists = liveLists<AirDetector>({
  all: world => airDetectors(world).filter(({ online }) => online === 1),
  states: [
    ['全部', () => true],
    ['超标', ({ probeOutputList }) => probeOutputList.some(({ exceedStandard }) => exceedStandard)],
    ['故障', ({ runState, state }) => runState === 2 || (runState === 1 && !state)],
    ['离线', ({ runState }) => !runState],
  ],
  number: ({ airmac }) => airmac,
  record: (_, detector, spot) => ({
    ...detector,
    gender: spot?.toilet.gender,
    positionNumber: detector.name,
    address: spotName(spot),
  }),
  listName: 'deviceList',
})

business.get('/toiletAirQualityDetail/getStatisStatus', lists.statistics)
business.post('/toiletAirQualityDetail/getBuildToFloor', call => lists.buildings(call))
business.get('/toiletAirQualityDetail/getFloorToDevice', call => lists.rooms(call))
business.get('/toiletAirQualityDetail/findDevByNo', call => lists.search(call))
