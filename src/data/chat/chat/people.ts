import type { JsonFields } from '#core/json/JsonFields.ts'

/** Somebody to talk to. */
export type ChatPerson = Readonly<ReturnType<typeof readChatPerson>>

export const readChatPerson = (person: JsonFields) => ({
  id: person.anyText('id') ?? '',
  name: (person.anyText('name') ?? '').trim(),
  role: person.anyText('role') ?? '',
  phone: person.anyText('phone') ?? '',
  /** The names of his shops, in one text. */
  shops: person.anyText('shops') ?? '',
})

/** A ready-made kind of group. */
export type ChatTemplate = Readonly<ReturnType<typeof readChatTemplate>>

export const readChatTemplate = (template: JsonFields) => ({
  id: template.anyText('id') ?? '',
  key: template.anyText('key') ?? '',
  name: template.anyText('name') ?? '',
  /** Its groups belong to one shop each. */
  needsShop: template.isTrue('needs_shop'),
})

/** Who will be in a group that is made from a template. */
export type ChatTemplatePreview = Readonly<ReturnType<typeof readChatTemplatePreview>>

export const readChatTemplatePreview = (preview: JsonFields) => ({
  name: preview.anyText('name') ?? '',
  members: preview.list('members', readChatPerson, 'skip'),
})

/** A shop that a group can work with. */
export type ChatShopLite = Readonly<ReturnType<typeof readChatShopLite>>

export const readChatShopLite = (shop: JsonFields) => ({
  id: shop.anyText('id') ?? '',
  name: shop.anyText('name') ?? '',
})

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
