import { supplierTexts } from '#data/money/suppliers/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { supplierScreenTexts } from './texts/index.ts'

/** How it was paid, in the user's language; a way that nobody here knows, as it is written. */
export function useMethodLabel(): (method: string) => string {
  const { bankTransfer, cheque } = useTexts(supplierTexts)
  const { cash, creditCard } = useTexts(supplierScreenTexts)
  const labels = new Map([
    ['Cash', cash],
    ['Bank Transfer', bankTransfer],
    ['Cheque', cheque],
    ['Credit Card', creditCard],
  ])
  return (method) => labels.get(method) ?? method
}
