import { Revision } from '#core/Revision.ts'

/** Rises when cash has moved of which no group tells: the user has decided about it, or a push says so. */
export class CashNews extends Revision {}
