/*
 * How a member is shown as text and colour: a name with a fallback, initials, a colour for the
 * role and the day of creation. These are pure functions that keep no state.
 */
import { fullNameOf, type UserItem } from '#data/people/team/UserItem.ts'
import { characters } from '#kit/names/avatarOf.ts'
import { formatPaperDay } from '#l10n/dates/dayText.ts'

type Named = Pick<UserItem, 'firstName' | 'lastName'>

/**
 * An empty full name falls through to the username, since "||" skips "" where "??" would keep it.
 */
export const memberName = (user: Named & Pick<UserItem, 'username'>): string => fullNameOf(user) || user.username

/** "" for somebody without a name. */
export const userInitials = ({ firstName, lastName }: Named): string =>
  [firstName, lastName]
    .map((name) => characters(name)[0] ?? '')
    .join('')
    .toUpperCase()

const COLOURS: Readonly<Record<string, string>> = {
  admin: 'var(--purple)',
  manager: 'var(--blue)',
  assistant_manager: 'var(--accent)',
  executive: 'var(--orange)',
  salesman: 'var(--green)',
}

/**
 * A role that COLOURS doesn't list gets the soft ink.
 */
export const roleColour = (role: string): string => COLOURS[role] ?? 'var(--ink-soft)'

/** "5/3/2025" */
export const createdText = ({ createdAt }: Pick<UserItem, 'createdAt'>): string | undefined =>
  createdAt && formatPaperDay(createdAt)
