/*
 * Offers buttons that open the older money screens, and two that put a photo before the document
 * preview. The preview's answer is shown as text in an output element, where it can be read after
 * the screen has closed. Both photo buttons end in the same review step and differ only in where
 * the picture comes from.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { financeMatrixScreen } from '#classic/features/reports/finance-matrix/screens.ts'
import type { App } from '#core/App.ts'
import { ReviewPhotoLoader } from '#core/photos/ReviewPhotoLoader.ts'
import { DepositClient } from '#data/money/cash/deposits/DepositClient.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { choosePhotos } from '#kit/photos/choosePhotos.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { ShopDoors } from '#unopened/kit/pick/ShopDoors.tsx'
import { bankAccountsModernScreen } from '#unopened/money/banks/screens.ts'
import { unifiedBankSubmissionsScreen } from '#unopened/money/deposits/screens.ts'
import { documentPreviewScreen } from '#unopened/papers/document-preview/screens.ts'
import { financeScreen } from './screens.ts'

/** The firm's money on the older pages, with the real figures of whoever is signed in. */
export default observer(function FinanceGallery() {
  const app = useApp()
  const { shops, selectedShop } = app.get(ShopSelectionProvider)
  const [answer, setAnswer] = useState('')
  // Without a photo nothing opens and the earlier answer stays. String makes the result visible
  // whatever it is, as React would render a bare true or false as nothing.
  const review = async (photo: Blob | undefined) => {
    if (photo) setAnswer(String(await open(documentPreviewScreen, { photo, title: 'Review Bank Slip' })))
  }
  // Bank Submissions needs a shop id, so the first shop stands in when none is selected.
  const shopId = selectedShop?.id ?? shops[0]?.id ?? ''
  const doors = [
    ['Finance', 'home', () => open(financeScreen)],
    ['Finance Matrix', 'matrix', () => open(financeMatrixScreen)],
    ['Bank Accounts', 'banks', () => open(bankAccountsModernScreen)],
    ['Bank Submissions', 'deposits', () => open(unifiedBankSubmissionsScreen, { shopId })],
    ['Review the newest slip', 'slip', async () => review(await newestSlip(app))],
    ['Review a photo', 'photo', async () => review((await choosePhotos(app))[0])],
  ] as const
  return (
    <ShopDoors doors={doors} testId="money">
      <output data-testid="money-answer">{answer}</output>
    </ShopDoors>
  )
})

/**
 * Takes the first submission with a photo, in the order the client returns them, and skips those
 * without one. Gives undefined when there is no data or no submission has a photo, and the review
 * then does nothing.
 */
async function newestSlip(app: App): Promise<Blob | undefined> {
  const { data = [] } = await app.get(DepositClient).getSubmissions({})
  const url = data.find(({ receiptPhotoUrl }) => receiptPhotoUrl)?.receiptPhotoUrl
  return url ? app.get(ReviewPhotoLoader).load(url) : undefined
}
