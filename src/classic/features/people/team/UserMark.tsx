/*
 * Draws the small marks by which the list and the details sheet show a member: round initials,
 * whether they may log in, and their role. The initials and the role tag both start from
 * `roleColour` and turn it into ink and fill in the same way, so the two match for one person.
 */
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import type { UserItem } from '#data/people/team/UserItem.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { peopleTexts } from '../texts/index.ts'
import { roleColour, userInitials } from './userLook.ts'

/** His initials in the colour of his role. The name stands beside them. */
export function UserMark({ user }: { user: UserItem }) {
  // The initials are hidden from screen readers, which would otherwise read them out on top of the
  // full name.
  const tone = roleColour(user.role)
  return (
    <IconBox isRound icon={<b aria-hidden="true">{userInitials(user)}</b>} tone={inkOf(tone)} fill={fillOf(tone)} />
  )
}

export function StatusTag({ isActive }: { isActive: boolean }) {
  const t = useTexts(peopleTexts)
  return <Tag label={isActive ? t.mayLogIn : t.mayNotLogIn} tone={isActive ? 'good' : 'bad'} />
}

export function RoleTag({ role }: { role: string }) {
  const tone = roleColour(role)
  return <Tag label={roleLabel(useApp().get(Bhasha), role)} ink={inkOf(tone)} fill={fillOf(tone)} />
}
