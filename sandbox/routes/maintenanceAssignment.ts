// Faults that users have reported, and the monitor of those who mend them.
import { getDate } from '../../src/utils/dates'
import { ownDevice } from '../devices/devices'
import { files } from '../files'
import { fits, pageOf } from '../lists'
import { spotName, spotOf } from '../sites/places'
import { business, refuse, whole, type Call } from '../server'
import { faultsAt, maintenanceAssignments, solved, type MaintenanceAssignment } from '../sites/faults'
import { sitesOf } from '../sites/sites'

/** What agents and operation staff see: it is solved, or not. */
const monitored = ({ id, status, createTime, ...fault }: MaintenanceAssignment) => ({
  ...fault,
  no: String(id),
  status: status === solved ? 1 : 0,
  createTimeString: getDate(createTime),
})
/**
 * Gives the stored faults, not copies made for display, if faultsAt does so; the update route sets
 * status on what it finds here.
 */
const atOwnSites = ({ world, account }: Call) =>
  faultsAt(
    world,
    sitesOf(world, account).map(({ id }) => id),
  )

const own = ({ world, account }: Call) =>
  maintenanceAssignments(world).filter(({ userId }) => userId === account.userId)
/**
 * The search covers only the user's own reports, so an id that belongs to somebody else is
 * answered like one that does not exist.
 */
const named = (call: Call) => own(call).find(({ id }) => id === Number(call.query.id)) ?? refuse('报修记录不存在')

business.post('/maintenanceAssignment/queryMaintenanceAssignmentByAgent', call => {
  const { world, account, body } = call
  // Cleaners and property companies see what they have told themselves.
  if (account.roleId === 2 || account.enterpriseType === 2)
    return whole({ code: 0, err: '', ...pageOf(own(call), body) })
  // A districtId narrows the list to that one site; without it the faults of all the user's sites
  // are gathered.
  const here = body.districtId ? faultsAt(world, [Number(body.districtId)]) : atOwnSites(call)
  // The status is compared after monitored has reduced it to 0 or 1, so the filter uses the values
  // that this list shows and not the stored ones.
  const found = here.map(monitored).filter(({ status }) => fits(status, body.status))
  // total comes after the spread, so it is the number of all matches whatever the page holds.
  return whole({ code: 0, err: '', ...pageOf(found, body), total: found.length })
})
business.post('/maintenanceAssignment/updateMaintenanceAssignment', call => {
  // The list gives the id out as the text field no, so the comparison is made on strings.
  const fault = atOwnSites(call).find(({ id }) => String(id) === call.body.no) ?? refuse('故障记录不存在')
  // Number matters for text: '0' would be truthy by itself, but becomes 0 here and opens the fault
  // again.
  fault.status = Number(call.body.status) ? solved : 0
})
business.get('/maintenanceAssignment/queryMaintenanceAssignmentDetail', named)
business.get('/maintenanceAssignment/updateMaintenanceAssignment', call => {
  const assignment = named(call)
  // Only a report in status 4 can be confirmed by its user, and that moves it to 5; repeating the
  // request is therefore refused.
  if (assignment.status !== 4) refuse('当前状态不可确认解决')
  assignment.status = 5
})

business.post('/maintenanceAssignment/addMaintenanceAssignment', call => {
  const { typeContent, memo, voice, picture1, picture2, picture3, picture4 } = call.body
  const device = ownDevice(call, call.body)
  // Attachments are optional, so empty fields are dropped first. Each one left must be the url of
  // a stored file, and a single unknown one refuses the whole report before anything is saved.
  const sent = [voice, picture1, picture2, picture3, picture4].filter(Boolean)
  // The path of a file on somebody's phone helps nobody.
  if (sent.some(address => !files(call.world).some(({ url }) => url === address))) refuse('附件未上传，请重新提交')
  // A device may have no spot; the report is then stored with an empty toiletNo. The voice
  // recording was checked along with the pictures and is filtered out of their list again below.
  const spot = spotOf(call.world, device)
  maintenanceAssignments(call.world).unshift({
    id: call.world.nextId(),
    userId: call.account.userId,
    snCode: device.snCode,
    typeContent,
    memo,
    toiletNo: spot?.toilet.no ?? '',
    positions: spotName(spot),
    createTime: Date.now(),
    status: 0,
    voice,
    pictures: sent.filter(address => address !== voice),
  })
})
