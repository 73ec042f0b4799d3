/** One end for all that was started. What joins the list later ends as well. */
export const endAll =
  (endings: readonly (() => void)[]): (() => void) =>
  () => {
    for (const end of endings) end()
  }
