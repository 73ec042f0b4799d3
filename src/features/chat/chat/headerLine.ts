import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import type { ChatGroupMember } from '#data/chat/chat/ChatGroupInfo.ts'

const MOST_NAMES = 10
const NAMES_BEFORE_REST = 4

interface Known {
  readonly group: ChatGroup
  /** The group's own, as it is called now. */
  readonly name: string
  /** What stands above the line. */
  readonly title: string
  readonly members: readonly ChatGroupMember[]
  readonly me: string
  readonly peer: ChatGroupMember | undefined
  readonly isAccounts: boolean
}

interface Words {
  readonly role: (role: string) => string
  readonly you: string
  readonly andMore: (names: string, count: number) => string
  readonly salesGroup: string
  readonly discussion: string
}

/** Below a group's title: who is in it, or else what it is for. */
export function headerLine({ group, name, title, members, me, peer, isAccounts }: Known, words: Words): string {
  if (peer) return words.role(peer.role)
  const names = group.kind === 'dm' ? '' : memberLine(members, me, words)
  // All groups of a shop have its title: a sale sheet would go into the wrong one.
  if (names) return isAccounts || !name || name === title ? names : `${name} · ${names}`
  if (group.workspace?.label) return group.workspace.label
  if (isAccounts) return words.salesGroup
  return group.operationalProfile === 'discussion' ? words.discussion : name
}

function memberLine(members: readonly ChatGroupMember[], me: string, { you, andMore }: Words): string {
  const isMe = (member: ChatGroupMember) => member.isMe || member.userId === me
  const others = members.filter((member) => !isMe(member) && member.name).map(({ name }) => name)
  const names = members.some(isMe) ? [you, ...others] : others
  if (names.length < MOST_NAMES) return names.join(', ')
  return andMore(names.slice(0, NAMES_BEFORE_REST).join(', '), names.length - NAMES_BEFORE_REST)
}
