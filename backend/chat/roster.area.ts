/*
 * Shows managers the assistant managers of a group and lets them add or remove one. A change runs
 * through a fixed order: rights, repeat, reason, revision, person, and only then setMember. The
 * answer is kept under the id that the phone gave, so a repeated request changes nothing.
 * RosterChanges holds both these answers and the list that the world shows.
 */
import { fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { fullName, People, type Person } from '../people/People.ts'
import { manager } from '../people/rights.ts'
import type { World } from '../World.ts'
import { Chats } from './Chats.ts'
import type { Group } from './Group.ts'

/** What was answered to each change, by the id that the phone gave it. */
class RosterChanges {
  readonly answers = new Map<string, object>()
  /**
   * Successful changes in the order they were made, with their reasons.
   */
  readonly all: object[] = []

  constructor(world: World) {
    world.shows('roster_changes', () => this.all)
  }
}

/** Which assistant managers belong to a group in which money is talked about. */
export default area((api, world) => {
  const changes = world.get(RosterChanges)
  // Both routes enter here: the person must pass `manager`, belong to the group, and the group
  // must have a profile or a workspace, or the answer is 404.
  const operational = (me: Person, id: string): Group => {
    const group = world.get(Chats).group(id)
    group.of(manager(me))
    return group.form.profile || group.form.workspace ? group : refuse(404, 'This group has no roster')
  }

  api.get('/api/chat/groups/:group/operational-roster', (c) =>
    Response.json({ roster: rosterOf(world, operational(world.who(c), c.req.param('group'))) }),
  )

  api.post('/api/chat/groups/:group/operational-roster/:operation{add|remove}', async (c) => {
    const group = operational(world.who(c), c.req.param('group'))
    const { operation } = c.req.param()
    const fields = await fieldsOf(c)
    const { member_user_id, client_change_id } = fields
    // Must come before the check of the revision, since a repeat still carries the revision from
    // before the change. It gets the roster as it was answered then, not the present one.
    const known = changes.answers.get(String(client_change_id))
    if (known) return Response.json(known)
    if (!textOf(fields, 'reason') || !client_change_id) refuse(400, 'A change needs its reason')
    // Somebody else has changed the roster since this phone read it, so the manager has to decide
    // on the new one.
    if (fields.expected_revision !== group.rosterRevision) refuse(409, { code: 'revision_conflict' })
    const person = world.get(People).withId(String(member_user_id))
    // Refuses a change that would change nothing: adding a member compares true with true,
    // removing a non-member false with false. Unknown people and other roles fail the first test.
    if (person?.role !== 'assistant_manager' || group.belongs(person) === (operation === 'add')) {
      refuse(422, 'This person can’t be changed here')
    }
    group.setMember(person, operation === 'add')
    const done = { client_change_id, member_user_id, operation, financial_effect: 'none' }
    // The roster is built after setMember, so that it already shows the change.
    const answer = { ...done, roster: rosterOf(world, group) }
    // Refused changes never get this far, so their id can be tried again.
    changes.answers.set(String(client_change_id), answer)
    changes.all.push({ group_id: group.id, reason: fields.reason, ...done })
    return Response.json(answer)
  })
})

function rosterOf(world: World, group: Group) {
  // Starts from the whole team of the tenant, not from the members, so that those who could still
  // be added are listed too.
  const team = world.get(People).teamOf(group.form.tenantId)
  return {
    group_id: group.id,
    group_name: group.form.name,
    can_manage: true,
    revision: group.rosterRevision,
    assistant_managers: team
      .filter(({ role }) => role === 'assistant_manager')
      .map((person) => {
        const isMember = group.belongs(person)
        return {
          user_id: person.id,
          name: fullName(person),
          application_role: person.role,
          group_role: isMember ? 'member' : '',
          active: person.isActive,
          is_member: isMember,
          can_add: person.isActive && !isMember,
          can_remove: isMember,
        }
      }),
  }
}
