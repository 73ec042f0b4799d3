/*
 * Shows a column of buttons that open the older finance pages for the signed-in person, plus two
 * that put a bank slip through the preview page. The chosen shop lives in the shared provider, so
 * a choice made here also holds for others that read it. The preview's answer is kept locally and
 * printed below the buttons.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import type { App } from '#core/App.ts'
import { ReviewPhotoLoader } from '#core/photos/ReviewPhotoLoader.ts'
import { DepositClient } from '#data/cash/deposits/DepositClient.ts'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import { bankAccountsModernScreen } from '#features/banks/screens.ts'
import { unifiedBankSubmissionsScreen } from '#features/deposits/screens.ts'
import { documentPreviewScreen } from '#features/document-preview/screens.ts'
import { financeMatrixScreen } from '#features/finance-matrix/screens.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { choosePhotos } from '#kit/photos/choosePhotos.ts'
import { showShopPicker } from '#kit/pick/showShopPicker.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { financeScreen } from './screens.ts'

/** The firm's money on the older pages, with the real figures of whoever is signed in. */
export default observer(function FinanceGallery() {
  const app = useApp()
  const { shops, selectedShop, selectShop, ensureLoaded } = app.get(ShopSelectionProvider)
  const [answer, setAnswer] = useState('')
  // Shops are asked for only when the session has an owner; without one the list stays as the
  // provider has it.
  useEffect(() => {
    if (app.session.owner) void ensureLoaded()
  }, [app, ensureLoaded])
  const choose = async () => {
    // An undefined answer from the picker leaves the selection as it was.
    const shop = await showShopPicker({ shops, currentId: selectedShop?.id })
    if (shop) selectShop(shop)
  }
  // Without a photo nothing opens and the last answer stays on the page, so both slip buttons can
  // pass on whatever they got.
  const review = async (photo: Blob | undefined) => {
    if (photo) setAnswer(String(await open(documentPreviewScreen, { photo, title: 'Review Bank Slip' })))
  }
  // The selected shop comes first, then the first one in the list; with no shops it is an empty
  // string.
  const shopId = selectedShop?.id ?? shops[0]?.id ?? ''
  const doors = [
    [selectedShop?.name ?? 'Shop', 'shop', choose],
    ['Finance', 'home', () => open(financeScreen)],
    ['Finance Matrix', 'matrix', () => open(financeMatrixScreen)],
    ['Bank Accounts', 'banks', () => open(bankAccountsModernScreen)],
    ['Bank Submissions', 'deposits', () => open(unifiedBankSubmissionsScreen, { shopId })],
    ['Review the newest slip', 'slip', async () => review(await newestSlip(app))],
    ['Review a photo', 'photo', async () => review((await choosePhotos(app))[0])],
  ] as const
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      {doors.map(([label, id, onTap]) => (
        <CustomButton key={id} label={label} testId={`money-${id}`} onTap={onTap} />
      ))}
      <output data-testid="money-answer">{answer}</output>
    </main>
  )
})

async function newestSlip(app: App): Promise<Blob | undefined> {
  const { data = [] } = await app.get(DepositClient).getSubmissions({})
  // Takes the first entry that has a photo address, so "newest" rests on the order of the answer.
  // Entries without a photo are passed over.
  const url = data.find(({ receiptPhotoUrl }) => receiptPhotoUrl)?.receiptPhotoUrl
  return url ? app.get(ReviewPhotoLoader).load(url) : undefined
}
