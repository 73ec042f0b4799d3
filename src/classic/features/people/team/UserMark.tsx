import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import type { UserItem } from '#data/people/team/UserItem.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { IconBox } from '#kit/layout/IconBox.tsx'
import { roleColour, roleWords, userInitials } from './userLook.ts'

/** His initials in the colour of his role. The name stands beside them. */
export function UserMark({ user }: { user: UserItem }) {
  const tone = roleColour(user.role)
  return (
    <IconBox isRound icon={<b aria-hidden="true">{userInitials(user)}</b>} tone={inkOf(tone)} fill={fillOf(tone)} />
  )
}

export const StatusTag = ({ isActive }: { isActive: boolean }) => (
  <Tag label={isActive ? 'Active' : 'Inactive'} tone={isActive ? 'good' : 'bad'} />
)

export function RoleTag({ role }: { role: string }) {
  const tone = roleColour(role)
  return <Tag label={roleWords(role)} ink={inkOf(tone)} fill={fillOf(tone)} />
}
