import type { JsonFields } from '#core/json/JsonFields.ts'

/** Somebody to talk to. */
export type ChatPerson = Readonly<ReturnType<typeof readChatPerson>>

export const readChatPerson = (person: JsonFields) => ({
  id: person.text('id') ?? '',
  name: (person.text('name') ?? '').trim(),
  role: person.text('role') ?? '',
  phone: person.text('phone') ?? '',
  /** The names of his shops, in one text. */
  shops: person.text('shops') ?? '',
})

/** A ready-made kind of group. */
export type ChatTemplate = Readonly<ReturnType<typeof readChatTemplate>>

export const readChatTemplate = (template: JsonFields) => ({
  id: template.text('id') ?? '',
  key: template.text('key') ?? '',
  name: template.text('name') ?? '',
  /** Its groups belong to one shop each. */
  needsShop: template.flag('needs_shop') ?? false,
})

/** Who will be in a group that is made from a template. */
export type ChatTemplatePreview = Readonly<ReturnType<typeof readChatTemplatePreview>>

export const readChatTemplatePreview = (preview: JsonFields) => ({
  name: preview.text('name') ?? '',
  members: preview.list('members', readChatPerson, 'skip'),
})

/** A shop that a group can work with. */
export type ChatShopLite = Readonly<ReturnType<typeof readChatShopLite>>

export const readChatShopLite = (shop: JsonFields) => ({ id: shop.text('id') ?? '', name: shop.text('name') ?? '' })

/** The older sheets' names of roles, in English everywhere. */
export const chatRoleName = (role: string): string =>
  (Object.hasOwn(ROLE_NAMES, role) ? ROLE_NAMES[role]! : role) || '—'

const ROLE_NAMES: Readonly<Record<string, string>> = {
  saas_admin: 'Admin',
  admin: 'Admin',
  saas_manager: 'Manager',
  manager: 'Manager',
  executive: 'Executive',
  salesman: 'Salesman',
  owner: 'Owner',
}
