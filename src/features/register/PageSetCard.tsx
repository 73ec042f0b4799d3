/*
 * Draws one set of register pages as a line to pick, with its count against the limit, and below
 * it the photos still to be sent. All state belongs to the RegisterUpload passed in: the card
 * reads it as an observer and hands picks and removals back to it, so two cards over the same
 * upload stay in step.
 */
import { observer } from 'mobx-react-lite'
import { purchaseTexts } from '#data/purchases/texts/index.ts'
import type { PageSet } from '#data/stock/planPhotoJobs.ts'
import { MOST_PAGES, type RegisterUpload } from '#data/stock/RegisterUpload.ts'
import { PickLine } from '#kit/controls/PickLine.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CloseIcon } from '#kit/icons.ts'
import { saleCardTexts } from '#kit/sales/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { PageThumb } from './PageThumb.tsx'
import styles from './register.module.css'
import { registerTexts } from './texts/index.ts'

/** The beer pages, or the others: how many there are, and those that still have to go. */
export const PageSetCard = observer(function PageSetCard({ set, upload }: { set: PageSet; upload: RegisterUpload }) {
  const { configText } = useApp().get(Bhasha)
  const { alreadySent } = useTexts(registerTexts)
  const { beerGoods } = useTexts(saleCardTexts)
  const { spirits } = useTexts(purchaseTexts)
  // While sending, the line can't be picked and the remove buttons are gone, so the pages can't
  // change from this card.
  const { busy } = upload.sending
  // Zero leaves the line without its second row.
  const sent = upload.sentPages(set)
  // The line shows as picked just when no loose photos wait and this set is the chosen one. A file
  // named "a/b/2.jpg" is shown as "2.jpg". Test ids of the remove buttons count from 1, while the
  // keys count from 0 and add name and size.
  return (
    <section className={styles.set}>
      <PickLine
        group="v2-register-set"
        isPicked={upload.loose.length === 0 && upload.set === set}
        disabled={busy}
        testId={`v2-register-${set}`}
        title={
          <span className={styles.name}>
            {set === 'beer' ? beerGoods : spirits}
            <span className={styles.count} data-testid={`v2-register-ginti-${set}`}>
              {upload.pageCount(set)}/{MOST_PAGES[set]}
            </span>
          </span>
        }
        sub={sent > 0 ? `${alreadySent}: ${sent}` : undefined}
        onPick={() => upload.choose(set)}
      />
      {upload.picked[set].map((photo, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: phones give every photo the same name
        <div key={`${at} ${photo.name} ${photo.size}`} className={styles.photo}>
          <PageThumb photo={photo} />
          <span className={styles.file}>{photo.name.split('/').at(-1)}</span>
          {!busy && (
            <Tap
              className={styles.remove}
              aria-label={configText('stock.page.delete')}
              testId={`v2-register-hatao-${set}-${at + 1}`}
              onTap={() => upload.remove(set, photo)}
            >
              <CloseIcon width={22} height={22} aria-hidden="true" />
            </Tap>
          )}
        </div>
      ))}
    </section>
  )
})
