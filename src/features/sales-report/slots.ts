interface SalesOptionsSlots {
  /** Opens the sales of the past. */
  history: (() => unknown) | undefined
}

/** What other work puts into the sheet of sales. A tile without its page isn't shown. */
export const salesOptionsSlots: SalesOptionsSlots = { history: undefined }
