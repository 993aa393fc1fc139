// Where the servers are. Hosts are settings of the build; without them the app looks for its servers on the machine
// that served it, where the stand-ins run.
const env = import.meta.env
const business = env.VITE_BUSINESS_HOST || location.hostname
const mall = env.VITE_MALL_HOST || location.hostname
const emergency = env.VITE_EMERGENCY_HOST || location.hostname
const reports = env.VITE_REPORT_HOST || location.hostname

/** While the app is developed, the stand-ins draw its map. */
const outside = (address?: string, standIn = '') => address || (env.DEV ? `http://${business}:8080${standIn}` : '')

export const GLOBAL = {
  serverSrc: `http://${business}:8080`,
  socketSrc: `ws://${business}:8080/webSocket`,
  ecServerSrc: `http://${mall}:8666`,
  emergencyServer: `http://${emergency}:51231/velmora/getAliYunServiceFlag`,
  env: 'production',
  h5WebUrl: `http://${reports}:8082/districtReport/#/`,
  /** With it the reviewers of the app stores sign in. */
  reviewNumber: env.VITE_REVIEW_NUMBER || '',
  /** Shows how to bind a WeChat account. */
  guideVideo: env.VITE_GUIDE_VIDEO || `http://${business}:8080/video/bindWeixin.mp4`,
  /** The pictures of which the map consists; without them there is none. */
  mapTiles: outside(env.VITE_MAP_TILES, '/map/{z}/{x}/{y}.svg'),
  /** Tells the address of a point. */
  geocoder: outside(env.VITE_GEOCODER),
  geocoderKey: env.VITE_GEOCODER_KEY || '',
  /** Finds places by a word around a point. */
  placeSearch: outside(env.VITE_PLACE_SEARCH, '/map/search'),
  placeSearchKey: env.VITE_PLACE_SEARCH_KEY || '',
}
