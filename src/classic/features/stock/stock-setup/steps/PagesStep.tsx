/*
 * Collects the photos of a register and has them read. There are two ways, told apart by whether
 * the state has an upload: without one, the pages are read at once through the state; with one,
 * they are sorted into sets, sent, and read in the background. The page grid, the set chips and
 * the button all watch the same state, so a photo added or removed in one shows in the others.
 * Nothing is read or sent before a last sheet has been confirmed.
 */
import { observer } from 'mobx-react-lite'
import { AddPhotoTile, NoPhotosYet } from '#classic/kit/photos/AddPhotos.tsx'
import { openTakenPhotos } from '#classic/kit/photos/openTakenPhotos.ts'
import { PhotoTile } from '#classic/kit/photos/PhotoTile.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { pagesLabel } from '#data/stock/register/DaudHaalat.ts'
import { PAGE_SETS, PAGES_PER_JOB } from '#data/stock/register/planPhotoJobs.ts'
import { MOST_REGISTER_PAGES } from '#data/stock/register/RegisterUpload.ts'
import { setLabel } from '#data/stock/register/setLabel.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Chip } from '#kit/controls/ChoiceChips.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { CheckCircleIcon, EmptyCircleIcon, SparkleIcon } from '#kit/icons.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { rangeName } from '#l10n/sizes/rangeName.ts'
import { sizeRangeTexts } from '#l10n/sizes/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { kindName } from '../choices.ts'
import type { StockSetupState } from '../StockSetupState.ts'
import { stockSetupTexts } from '../texts/index.ts'
import { addPages } from './addPages.tsx'
import { PendingSubmissions } from './PendingSubmissions.tsx'
import styles from './steps.module.css'

/** The register's pages, before they are read. */
export const PagesStep = observer(function PagesStep({ state }: { state: StockSetupState }) {
  const older = useTexts(olderTexts)
  const app = useApp()
  const { configText } = app.get(Bhasha)
  const sheet = useTexts(saleSheetTexts)
  const { addRegisterPhotos } = useTexts(stockTexts)
  // Shown just for an upload that has photos but can't be sent yet, and neither while it is
  // sending nor while photos still wait for a set. In that last case the chips above already ask
  // for one.
  const { bothSetsNeeded } = useTexts(stockSetupTexts)
  const { add } = useTexts(commonTexts)
  const { upload, photos, pageCount, mostPages, pagesBefore, choices } = state
  // A full register loses the tile for adding and shows the limit instead.
  const isFull = pageCount >= mostPages
  // An upload has a limit for each set, so both sets are named; without one, a single limit holds
  // for all pages.
  const limit = upload ? sheet.pageLimits(setLabel(app, 'beer'), setLabel(app, 'non_beer')) : sheet.upToFivePhotos
  const ranges = useTexts(sizeRangeTexts)
  const about = [kindName(older, choices), rangeName(ranges, choices.size)].filter(Boolean)
  const take = () => addPages(app, state)
  // The title counts from 1: the first of three photos reads "1 / 3". The inner "at" is the photo
  // being shown, which changes as he turns the pages, and not the one he tapped.
  const view = (at: number) => openTakenPhotos(app, photos, { at, maxZoom: 4, title: (at, n) => `${at + 1} / ${n}` })
  // The empty page needs both no photos and no counted pages. If the photos are gone but pages
  // still count, the counter and the grid stay.
  return (
    <div className={styles.step}>
      <p className={styles.band}>{[...about, state.shop.name].join(' · ')}</p>
      {upload && <SetChips state={state} />}
      {photos.length === 0 && pageCount === 0 ? (
        <>
          <PendingSubmissions records={state.waiting} />
          <NoPhotosYet
            title={addRegisterPhotos}
            text={sheet.takeOrChoosePhotos}
            hint={limit}
            testId="ai-stock-add"
            onTap={take}
          />
        </>
      ) : (
        <>
          <p className={shared.soft14} data-testid="photo-ginti">
            {configText('stock.page_counter', { n: pageCount, max: mostPages })}
          </p>
          {isFull && (
            <p className={styles.warn} data-testid="set-bhara">
              {limit}
            </p>
          )}
          <ul className={styles.pages}>
            {photos.map((photo, at) => {
              // The numbers go on from the pages that come before these: with 4 before, the first
              // photo here is page 5. The test ids use the same number.
              const number = pagesBefore + at + 1
              return (
                <PhotoTile
                  // biome-ignore lint/suspicious/noArrayIndexKey: phones give every photo the same name
                  key={at}
                  photo={photo}
                  number={number}
                  testId={`photo-${number}`}
                  removeTestId={`photo-remove-${number}`}
                  onView={() => view(at)}
                  onRemove={() => {
                    // The photo itself is handed over, not its place, because the places of later
                    // photos shift once one is removed.
                    app.platform.haptics.light()
                    return state.removePhoto(photo)
                  }}
                />
              )
            })}
            {!isFull && (
              <li>
                <AddPhotoTile label={add} testId="ai-stock-add" onTap={take} />
              </li>
            )}
          </ul>
        </>
      )}
      {upload && state.hasPhotos && !upload.canSend && !upload.sending.busy && upload.loose.length === 0 && (
        <p className={styles.warn} data-testid="do-set-baaki">
          {bothSetsNeeded}
        </p>
      )}
    </div>
  )
})

/** The register has its beer apart. */
const SetChips = observer(function SetChips({ state: { upload } }: { state: StockSetupState }) {
  // Both hooks run before the early return below, as React needs the same hooks in the same order
  // on each render.
  const app = useApp()
  const { tapSet } = useTexts(saleSheetTexts)
  if (!upload) return null
  return (
    <div className={styles.sets}>
      {upload.loose.length > 0 && <p data-testid="do-set-ruki-photo">{tapSet}</p>}
      {PAGE_SETS.map((set) => {
        // The count belongs to the chip's own set, whichever is selected. One page is enough for
        // the check mark; the set needn't be full.
        const count = upload.pageCount(set)
        const Mark = count > 0 ? CheckCircleIcon : EmptyCircleIcon
        return (
          <Chip
            key={set}
            look="outlined"
            label={`${setLabel(app, set)} ${count}/${MOST_REGISTER_PAGES[set]}`}
            mark={<Mark width={18} />}
            selected={upload.set === set}
            testId={`do-set-${set}`}
            onTap={() => upload.choose(set)}
          />
        )
      })}
    </div>
  )
})

/** Below the pages: has them read. */
export const ReadButton = observer(function ReadButton({ state }: { state: StockSetupState }) {
  const app = useApp()
  const { readRegister, submitRegister } = useTexts(saleSheetTexts)
  const { pagesNotSent } = useTexts(stockSetupTexts)
  // Handed to the upload as its text for that case and compared with the upload's error further
  // down. It must be the same string in both places, or the message about unsent pages would be
  // shown instead.
  const { sentElsewhere } = useTexts(formTexts)
  const { upload } = state
  const label = upload ? submitRegister : readRegister
  const read = async () => {
    app.platform.haptics.medium()
    // Cancelling gives false and closing the sheet gives no value; both end it here.
    if (!(await showSheet<boolean>((close) => <AskToRead state={state} label={label} close={close} />))) return
    // Reading answers with an error text, which is shown briefly. Sending answers whether it
    // worked: if so, the page for queued pages follows, and if not, the error stays in the upload
    // and is shown above the button.
    if (!upload) {
      const error = await state.read()
      if (error) SnackbarHelper.showError(error)
    } else if (await upload.send('-', sentElsewhere)) state.show('queued')
  }
  /** What is left is what didn't go. */
  const set = upload?.sending.error && PAGE_SETS.find((set) => upload.picked[set].length > 0)
  // Names the pages that are still here after a failed sending, for the first set that has some.
  // The offset skips what already went, and for the other set also the beer pages: with 3 beer
  // pages and 5 others sent, it is 8. At most one job's worth of pages is named, even if more are
  // left.
  const left =
    upload && set
      ? pagesNotSent(
          setLabel(app, set),
          pagesLabel({
            dikhOffset: upload.sentPages(set) + (set === 'beer' ? 0 : upload.pageCount('beer')),
            panne: Math.min(PAGES_PER_JOB, upload.picked[set].length),
          }),
        )
      : undefined
  // While an upload can't be sent, the button has no action, so it can't open the sheet.
  return (
    <PageFoot>
      <FormError text={upload?.sending.error === sentElsewhere ? sentElsewhere : left} testId="ai-stock-not-sent" />
      <CustomButton
        label={label}
        icon={<SparkleIcon />}
        busy={upload?.sending.busy ?? false}
        testId="ai-stock-read"
        onTap={!upload || upload.canSend ? read : undefined}
      />
    </PageFoot>
  )
})

interface AskProps {
  state: StockSetupState
  label: string
  /**
   * True starts the reading. False, or nothing at all, leaves the pages as they are.
   */
  close: (yes?: boolean) => void
}

/** The last look at what is read, and for which shop. */
function AskToRead({ state, label, close }: AskProps) {
  const older = useTexts(olderTexts)
  const { photos } = useTexts(saleSheetTexts)
  const { cancel } = useTexts(commonTexts)
  const ranges = useTexts(sizeRangeTexts)
  const { upload, choices, shop, pageCount } = state
  // One sending covers both sets, so their pages are added up: 2 of beer and 5 others are told as
  // 7, whichever chip is selected.
  const count = upload ? PAGE_SETS.reduce((sum, set) => sum + upload.pageCount(set), 0) : pageCount
  // Empty names are dropped, so a register without a size gets no blank tag.
  const words = [photos(count), kindName(older, choices), rangeName(ranges, choices.size), shop.name].filter(Boolean)
  return (
    <div className={styles.ask}>
      <SheetHead title={label} />
      <p className={shared.chips8} data-testid="ai-stock-chips">
        {words.map((word) => (
          <Tag key={word} label={word} />
        ))}
      </p>
      <CustomButton label={label} icon={<SparkleIcon />} testId="ai-stock-start" onTap={() => close(true)} />
      <CustomButton kind="text" label={cancel} onTap={() => close(false)} />
    </div>
  )
}
