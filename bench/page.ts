/**
 * Gives the page one function that loads a piece by its name, `.ts` before `.tsx`, and answers
 * what its default export returns.
 */
declare global {
  interface Window {
    benchPiece(name: string): Promise<unknown>
  }
}

const pieces = import.meta.glob<{ default: () => unknown }>('./pieces/*.{ts,tsx}')

window.benchPiece = async (name) => {
  const load = pieces[`./pieces/${name}.ts`] ?? pieces[`./pieces/${name}.tsx`]
  if (!load) throw new Error(`There is no bench/pieces/${name}.ts`)
  return (await load()).default()
}
