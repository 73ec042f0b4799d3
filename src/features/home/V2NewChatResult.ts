/** A chat that is there now, or the wish for a new group. */
export type V2NewChatResult = { readonly groupId: string } | 'newGroup'
