// The rules by which a site's tasks come about.
import { toiletsOf } from '../sites/places'
import { business, refuse, type Call } from '../server'
import { siteAsked, sitesOf } from '../sites/sites'
import { awaitRule, groupOf, rules, taskTypes, type Rule } from '../people/tasks'

const at = (name: string) => `/PropertyAssignmentParam/${name}`

business.post(at('queryPropertyAssignmentParamList'), call => {
  const site = siteAsked(call)
  // One row for each task type, even without rules. groupOf creates a missing group, so reading
  // this list also makes the ids that the announce path later expects.
  return taskTypes.map(({ id: typeId, content, upkeep }) => ({
    ...groupOf(call.world, site.id, typeId),
    typeContent: content,
    // The team's own tasks are neither about restrooms nor about machines.
    operateStatus: typeId === 21 ? 2 : Number(!!upkeep),
    propertyId: site.propertyId,
    assignment: rules(call.world).filter(rule => rule.districtId === site.id && rule.typeId === typeId),
  }))
})

/**
 * The rule has to belong to the site asked for; an id from another site is refused like a deleted
 * one.
 */
const known = (call: Call) => {
  const { id } = siteAsked(call)
  const rule = rules(call.world).find(rule => rule.id === Number(call.body.id) && rule.districtId === id)
  return rule ?? refuse('该任务设置已被删除')
}

business.post(at('addPropertyAssignmentParam'), call => {
  const { world, body, account } = call
  // Only districtId is passed on, so that the rule's own id in the body has no part in finding the
  // site.
  const site = siteAsked({ ...call, body: { districtId: body.districtId } })
  if (!body.nickName) refuse('任务名称不能为空')
  if (body.touchoffType === 1 && !body.touchoffDate) refuse('请选择例行时间')
  const former = body.id ? known(call) : undefined
  // Has to be read before Object.assign, which writes the new announce onto this same object.
  const wasPublished = former?.announce
  const rule = former ?? ({ createId: account.userId, propertyId: site.propertyId } as Rule)
  const { createId, propertyId } = rule
  // The fixed fields come after body and so win over whatever it says of creator, company or id.
  // Changing the object in place also keeps a running chain tied to it.
  Object.assign(rule, body, { createId, propertyId, modifyId: account.userId, id: former?.id ?? world.nextId() })
  if (!former) rules(world).push(rule)
  // Only the step from unpublished to published starts a chain; saving a published rule leaves the
  // present one running.
  if (rule.announce && !wasPublished) awaitRule(world, rule)
})
business.post(at('deletePropertyAssignmentParam'), call => {
  const all = rules(call.world)
  // known returns an element of this same list or refuses, so indexOf cannot give -1 and splice
  // off the wrong rule.
  all.splice(all.indexOf(known(call)), 1)
})
business.post(at('announcePropertyAssignmentParam'), call => {
  const group = groupOf(call.world, siteAsked(call).id, Number(call.body.typeId))
  // The group sent back must be the one for this site and type, or the switch is not touched.
  if (group.id !== Number(call.body.propertyAssignmentId)) refuse('任务类型不存在')
  group.announce = call.body.announce ? 1 : 0
})

business.get(at('getToiletByIds'), ({ world, account, query }) => {
  const wanted = (query.ids ?? '').split(',')
  // Starts from the asker's own sites, so ids of other restrooms are left out without an error.
  return sitesOf(world, account)
    .flatMap(({ id }) => toiletsOf(world, id))
    .filter(({ toilet }) => wanted.includes(String(toilet.id)))
    .map(({ building, floor, toilet: { no, name } }) => ({
      no,
      labels: building.name,
      floor: floor.name,
      name: name.replace(floor.name, ''),
    }))
})
