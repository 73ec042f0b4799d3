import { supplierTexts } from '#data/money/suppliers/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { supplierScreenTexts } from './texts/index.ts'

/** A method of payment in the user's language; one that the app doesn't know stays as it is written. */
export function useMethodLabel(): (method: string) => string {
  const { bankTransfer, cheque } = useTexts(supplierTexts)
  const { cash } = useTexts(commonTexts)
  const { creditCard } = useTexts(supplierScreenTexts)
  const labels = new Map([
    ['Cash', cash],
    ['Bank Transfer', bankTransfer],
    ['Cheque', cheque],
    ['Credit Card', creditCard],
  ])
  return (method) => labels.get(method) ?? method
}
