/*
 * Reads members of the team, and pages of them, from the server's JSON. The types are derived from
 * the readers, so a field added to a reader is in its type at once. Only id and role are required.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'

/** Somebody in the team. */
export type UserItem = Readonly<ReturnType<typeof readUserItem>>

export const readUserItem = (user: JsonFields) => ({
  id: user.required('text', 'id'),
  username: user.text('username') ?? '',
  email: user.text('email') ?? '',
  firstName: user.text('first_name') ?? '',
  lastName: user.text('last_name') ?? '',
  role: user.required('text', 'role'),
  phone: user.text('phone'),
  isActive: user.flag('is_active') ?? true,
  createdAt: user.anyDateTime('created_at'),
  salary: user.number('salary'),
  /** Of a salesman. */
  shopId: user.text('shop_id'),
  shopName: user.text('shop_name'),
  /** Of an executive. */
  shopIds: textsAmong(user.value('shop_ids')),
})

/**
 * Anything but an array gives an empty list, and entries that are empty or no text are dropped:
 * `['a', '', 3]` becomes `['a']`.
 */
const textsAmong = (value: unknown): readonly string[] =>
  Array.isArray(value) ? value.filter((one): one is string => typeof one === 'string' && one !== '') : []

/**
 * Trimming takes away the space that is left when one of the two names is empty.
 */
export const fullNameOf = ({ firstName, lastName }: Pick<UserItem, 'firstName' | 'lastName'>): string =>
  `${firstName} ${lastName}`.trim()

/** One page of the team. */
export type UserListResponse = Readonly<ReturnType<typeof readUserList>>

/**
 * Without `total_pages` it is 0, which ends a walk through the pages after the first.
 */
export const readUserList = (page: JsonFields) => ({
  users: page.list('users', readUserItem),
  totalCount: page.integer('total_count') ?? 0,
  page: page.integer('page') ?? 1,
  totalPages: page.integer('total_pages') ?? 0,
})
