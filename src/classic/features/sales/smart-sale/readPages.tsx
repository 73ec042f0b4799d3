import type { SaleWork } from '#classic/data/sales/smart-sale/SaleWork.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatDate } from '#core/time/dateText.ts'
import { SendIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import { open } from '#kit/stack/open.tsx'
import { pageGridPreviewScreen } from './pageScreens.ts'
import { smartSaleResultPage } from './resultScreen.ts'
import type { StartState } from './StartState.ts'
import { categoryName } from './saleWords.ts'

/** Has the photos read and leads to their rows. Photos that were read already are not read again. */
export async function submitPhotos(state: StartState, words: { ask: string; failed: string }): Promise<void> {
  const { work } = state
  if (!work) return SnackbarHelper.showWarning('Please select a shop')
  if (work.photos.length === 0) return SnackbarHelper.showWarning('Please capture at least one image')
  // After a failure the same question again would only be one more tap.
  if (!work.error && !(await ask(work, words.ask))) return
  if (work.hasRows) return showRows(state, work)
  if (!(await work.read(words.failed))) return
  // Meanwhile the user may look at another sale: this one has its rows in its draft.
  if (state.work !== work || !state.isShown) return
  await state.loadDrafts()
  const dateLabel = formatDate(work.day, 'dd MMM yyyy')
  const isSeen = await open(pageGridPreviewScreen, { images: work.pages, shopName: work.shop.name, dateLabel })
  if (isSeen) await showRows(state, work)
}

/** Not while other rows are on their way, nor those of photos that were changed since: a new page would be in no book. */
export async function showRows(state: StartState, work: SaleWork): Promise<void> {
  if (!work.hasRows || work.isReading) return
  if (await open(smartSaleResultPage, { work })) await state.startAnew()
  else await state.loadDrafts()
}

const ask = ({ photos, category, day, shop, size }: SaleWork, title: string) =>
  confirm({
    title,
    icon: <SendIcon width={22} height={22} aria-hidden="true" />,
    text: (
      <>
        <p>
          You are about to submit {photos.length} image{photos.length > 1 && 's'} for processing.
        </p>
        <KeyValue label="Category" value={categoryName(category)} />
        <KeyValue label="Date" value={formatDate(day, 'dd MMM, yyyy')} />
        <KeyValue label="Shop" value={shop.name || '-'} />
        {size && <KeyValue label="Size" value={size} />}
      </>
    ),
    yes: 'Submit',
    no: 'Cancel',
    yesTestId: 'smart-sale-send',
  })
