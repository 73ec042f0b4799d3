import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import type { SaleWork } from '#data/sales/smart-sale/SaleWork.ts'
import { SendIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { datesOf } from '#l10n/dates/dates.ts'
import { pageGridPreviewScreen } from './pageScreens.ts'
import { smartSaleResultPage } from './resultScreen.ts'
import type { StartState } from './StartState.ts'
import { categoryName, editsText } from './saleWords.ts'
import { smartSaleTexts } from './texts/index.ts'

/** Has the photos read and leads to their rows. Photos that were read already are not read again. */
export async function submitPhotos(app: App, state: StartState, question: string): Promise<void> {
  const { work } = state
  const { texts } = app.get(Bhasha)
  if (!work) return SnackbarHelper.showWarning(texts.of(olderTexts).chooseShop)
  if (work.photos.length === 0) return SnackbarHelper.showWarning(texts.of(smartSaleTexts).photoNeeded)
  // After a failure the same question again would only be one more tap.
  if (!work.failure && !(await ask(app, work, question))) return
  if (work.hasRows) return showRows(state, work)
  if (!(await work.read())) return
  // Meanwhile the user may look at another sale: this one has its rows in its draft.
  if (state.work !== work || !state.isShown) return
  await state.loadDrafts()
  const dateLabel = datesOf(app).date(work.day, 'dd MMM yyyy')
  const isSeen = await open(pageGridPreviewScreen, { images: work.pages, shopName: work.shop.name, dateLabel })
  if (isSeen) await showRows(state, work)
}

/** Not while other rows are on their way, nor those of photos that were changed since: a new page would be in no book. */
export async function showRows(state: StartState, work: SaleWork): Promise<void> {
  if (!work.hasRows || work.isReading) return
  if (await open(smartSaleResultPage, { work })) await state.startAnew()
  else await state.loadDrafts()
}

function ask(app: App, work: SaleWork, title: string): Promise<boolean | undefined> {
  const { photos, category, day, shop, size, result, review, hasRows } = work
  const { texts } = app.get(Bhasha)
  const edits = hasRows ? '' : editsText(texts.of(smartSaleTexts), { review, resultJson: result?.json })
  const t = texts.of(olderTexts)
  const common = texts.of(commonTexts)
  return confirm({
    title,
    icon: <SendIcon width={22} />,
    text: (
      <>
        <p>{texts.of(smartSaleTexts).aboutToSubmit(photos.length)}</p>
        {edits && <Strip tone="warn">{texts.of(smartSaleTexts).editsWillBeLost(edits)}</Strip>}
        <KeyValue label={t.category} value={categoryName(app, category)} />
        <KeyValue label={t.date} value={datesOf(app).date(day, 'dd MMM, yyyy')} />
        <KeyValue label={common.shop} value={shop.name || '-'} />
        {size && <KeyValue label={t.size} value={size} />}
      </>
    ),
    yes: t.submit,
    yesTestId: 'smart-sale-send',
  })
}
