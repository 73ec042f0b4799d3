import { Revision } from '#core/Revision.ts'

/** Rises after a sale has changed. Whoever shows sales loads them anew. */
export class SalesTaazgi extends Revision {}
