import { Revision } from '#core/Revision.ts'

/** Rises when cash has moved without a message in any group: the user has decided about it, or a push tells of it. */
export class CashNews extends Revision {}
