import type { ChatGroupInfo } from '#data/chat/chat/ChatGroupInfo.ts'

/** One that people have made by hand, and whose members this user may choose. All others follow their shop. */
export const isPrivateGroup = (info: ChatGroupInfo | undefined): boolean =>
  info?.canManage === true && info.kind === 'ops' && info.operationalProfile === ''
