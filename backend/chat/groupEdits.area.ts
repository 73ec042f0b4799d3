/*
 * Serves the requests by which people make groups and change them. A new group takes its members
 * from a template or from a list of ids, and they are fixed when it is made. Renaming, the
 * workspace and the members go through `edited`, which refuses groups that follow a shop; leaving
 * and muting have rules of their own. Checks end the request through `refuse` and come before the
 * first change, so a refused request leaves things as they were.
 */
import { fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { fullName, People, type Person } from '../people/People.ts'
import { manager } from '../people/rights.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { Chats } from './Chats.ts'
import { Group, type Workspace } from './Group.ts'

const isOffice = ({ role }: Person) => role !== 'salesman'

/** Ready-made groups, of a shop or of the whole firm. */
const TEMPLATES = {
  shop_team: { name: 'Shop team', needsShop: true, belongs: () => true },
  shop_office: { name: 'Shop office', needsShop: true, belongs: isOffice },
  firm_office: { name: 'Office', needsShop: false, belongs: isOffice },
} as const
type TemplateKey = keyof typeof TEMPLATES

const SCOPES = ['tenant', 'city', 'zone', 'cluster']

/** Groups that people make and change by hand. */
export default area((api, world) => {
  api.get('/api/chat/shops', (c) => {
    const shops = world.get(Shops).seenBy(world.who(c))
    return Response.json({ shops: shops.map(({ id, name }) => ({ id, name })) })
  })
  api.get('/api/chat/templates', (c) => {
    world.who(c)
    const templates = Object.entries(TEMPLATES).map(([key, { name, needsShop }]) => {
      return { id: key, key, name, kind: 'ops', needs_shop: needsShop, is_builtin: true }
    })
    return Response.json({ templates })
  })
  api.get('/api/chat/templates/preview', (c) => {
    // The same function fills a new group, so the preview names whom it would get. The maker is
    // added there even if he isn't listed here.
    const { name, members } = ofTemplate(world, world.who(c), c.req.query('key'), c.req.query('shop_id'))
    return Response.json({
      name,
      kind: 'ops',
      members: members.map((one) => ({ id: one.id, name: fullName(one), role: one.role, phone: one.phone })),
    })
  })

  api.post('/api/chat/groups', async (c) => {
    const me = manager(world.who(c))
    const fields = await fieldsOf(c)
    const key = textOf(fields, 'template_key')
    const made = key ? ofTemplate(world, me, key, textOf(fields, 'shop_id')) : undefined
    // With a template, the `member_ids` that were sent are not looked at.
    const members = made?.members ?? people(world, me, fields.member_ids)
    // `||` lets an empty name fall back on the template's. Without either it stays empty and
    // `freeName` refuses it.
    const name = freeName(world, me, textOf(fields, 'name') || (made?.name ?? ''))
    // The maker is put in whatever the list says, and the set drops doubles. Later staff don't
    // join by themselves, as `belongs` looks at these ids.
    const ids = new Set([me, ...members].map(({ id }) => id))
    const workspace = fields.workspace ? workspaceOf(world, me, fields.workspace, 1) : undefined
    const group = new Group({
      id: crypto.randomUUID(),
      tenantId: me.tenantId,
      name,
      kind: 'ops',
      ...(workspace && { workspace }),
      createdBy: me,
      createdAt: world.clock.now().toISOString(),
      belongs: (person) => ids.has(person.id),
    })
    world.get(Chats).groups.push(group)
    return Response.json({ group_id: group.id })
  })

  const edited = (me: Person, id: string): Group => {
    const group = world.get(Chats).group(id)
    group.of(manager(me))
    // Direct chats and groups with a profile are refused too, not just those of kind `shop`.
    if (group.form.kind !== 'ops' || group.form.profile) refuse(403, 'This group follows its shop')
    return group
  }

  api.patch('/api/chat/groups/:group', async (c) => {
    const me = world.who(c)
    const group = edited(me, c.req.param('group'))
    const name = textOf(await fieldsOf(c), 'name')
    // `freeName` would find this very group and call its own name taken, so an unchanged name
    // skips it.
    if (name !== group.form.name) group.form.name = freeName(world, me, name)
    return Response.json({ name })
  })
  api.put('/api/chat/groups/:group/workspace', async (c) => {
    const me = world.who(c)
    const { form } = edited(me, c.req.param('group'))
    const fields = await fieldsOf(c)
    const { revision } = form.workspace ?? refuse(409, { code: 'no_workspace' })
    // If two people both loaded revision 3, the first saves and makes it 4; the second still sends
    // 3 and gets 409. The body is read before the revision, so no other request comes between this
    // check and the save. A revision sent as text doesn't match.
    if (fields.expected_revision !== revision) refuse(409, { code: 'revision_conflict', error: 'It has changed' })
    form.workspace = workspaceOf(world, me, fields.workspace, revision + 1)
    return Response.json({ workspace: form.workspace })
  })
  api.post('/api/chat/groups/:group/members', async (c) => {
    const me = world.who(c)
    const group = edited(me, c.req.param('group'))
    // `people` checks the whole list before the loop starts, so one wrong id means that nobody is
    // added.
    for (const person of people(world, me, (await fieldsOf(c)).user_ids)) group.setMember(person, true)
    return Response.json({ ok: true })
  })
  api.delete('/api/chat/groups/:group/members/:user', (c) => {
    const group = edited(world.who(c), c.req.param('group'))
    const person = world.get(People).withId(c.req.param('user'))
    if (!person || !group.belongs(person)) refuse(404, 'No such member')
    group.setMember(person, false)
    return Response.json({ ok: true })
  })

  api.post('/api/chat/groups/:group/leave', (c) => {
    const me = world.who(c)
    // `edited` isn't used here, since whoever wants to leave need not pass `manager`.
    const group = world.get(Chats).group(c.req.param('group'))
    group.of(me)
    if (group.form.kind !== 'ops') refuse(403, 'Nobody leaves the group of his shop')
    group.setMember(me, false)
    return Response.json({ ok: true })
  })
  api.post('/api/chat/groups/:group/mute', async (c) => {
    const membership = world.get(Chats).group(c.req.param('group')).of(world.who(c))
    // Anything but a plain `true` takes the mute off.
    membership.muted = (await fieldsOf(c)).muted === true
    return Response.json({ muted: membership.muted })
  })
})

/** Salesmen belong to the group of their shop, and to no other. */
function people(world: World, me: Person, ids: unknown): Person[] {
  const team = world.get(People).teamOf(me.tenantId)
  // Anything but a list counts as empty: a new group then has its maker alone.
  return (Array.isArray(ids) ? ids : []).map((id) => {
    const person = team.find((one) => one.id === id && one.isActive)
    return person && person.role !== 'salesman' ? person : refuse(400, 'Not everybody can be in this group')
  })
}

function freeName(world: World, me: Person, name: string): string {
  if (!name || name.length > 80) refuse(400, 'A group needs a name')
  const { groups } = world.get(Chats)
  // Compared letter for letter, and just with the `ops` groups of the same firm; a shop's group or
  // a direct chat doesn't block a name.
  const isTaken = groups.some(({ form }) => form.tenantId === me.tenantId && form.kind === 'ops' && form.name === name)
  return isTaken ? refuse(409, { code: 'name_in_use', error: 'Another group has this name' }) : name
}

function workspaceOf(world: World, me: Person, json: unknown, revision: number): Workspace {
  const { scope, label, template, shop_ids } = json as Workspace
  const own = world.get(Shops).seenBy(me)
  // `every` is true for an empty list, hence the check of the length below.
  const isKnown = Array.isArray(shop_ids) && shop_ids.every((id) => own.some((shop) => shop.id === id))
  if (!SCOPES.includes(scope) || !label || !template || !isKnown || !shop_ids.length) refuse(400, 'No such workspace')
  // Picked field by field, so a `revision` in the request is dropped for the one the caller
  // counted.
  return { scope, label, template, shop_ids, revision }
}

function ofTemplate(world: World, me: Person, key: string | undefined, shopId: string | undefined) {
  // `hasOwn` keeps out names that objects inherit, such as `toString`. A missing key becomes ''
  // and finds no template.
  const template = Object.hasOwn(TEMPLATES, key ?? '') ? TEMPLATES[key as TemplateKey] : refuse(404, 'No such template')
  const team = world.get(People).teamOf(me.tenantId)
  if (!template.needsShop) return { name: template.name, members: team.filter((one) => one.isActive && isOffice(one)) }
  const shop = world.get(Shops).of(me, shopId)
  // Unlike `people`, this can let salesmen in, through the `belongs` of the shop team.
  const members = team.filter((one) => one.isActive && one.shopIds.includes(shop.id) && template.belongs(one))
  return { name: `${shop.name} · ${template.name}`, members }
}
