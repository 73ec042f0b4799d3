import { Revision } from '#core/Revision.ts'

/** Rises with every push that tells of a chat, whichever it is. */
export class PushChatActivity extends Revision {}
