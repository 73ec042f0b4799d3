import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { WHOLE } from '#core/photos/reducePhoto.ts'
import { purchaseTexts } from '#data/purchases/texts/index.ts'
import type { PageSet } from '#data/stock/planPhotoJobs.ts'
import { MOST_PAGES, type RegisterUpload } from '#data/stock/RegisterUpload.ts'
import { PickLine } from '#kit/controls/PickLine.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CloseIcon, GalleryIcon } from '#kit/icons.ts'
import { saleCardTexts } from '#kit/sales/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './register.module.css'
import { registerTexts } from './texts/index.ts'

const THUMB_SIDE = 160

/** The beer pages, or the others: how many there are, and those that still have to go. */
export const PageSetCard = observer(function PageSetCard({ set, upload }: { set: PageSet; upload: RegisterUpload }) {
  const { configText } = useApp().get(Bhasha)
  const { alreadySent } = useTexts(registerTexts)
  const { beerGoods } = useTexts(saleCardTexts)
  const { spirits } = useTexts(purchaseTexts)
  const { busy } = upload.sending
  const sent = upload.sentPages(set)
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
          <Thumb photo={photo} />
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

/** Names tell nobody which page it is: many phones call every photo "image.jpg". */
function Thumb({ photo }: { photo: File }) {
  const app = useApp()
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    let isWanted = true
    let release = () => {}
    const wanted = { turns: 0, area: WHOLE, longSide: THUMB_SIDE, quality: 70 } as const
    app
      .get(PhotoWorker)
      .run('cut', photo, wanted)
      .then((small) => {
        if (!small || !isWanted) return
        const taken = app.get(PhotoAddresses).take(small)
        release = taken.release
        setAddress(taken.address)
      })
      // The icon stays.
      .catch(() => {})
    return () => {
      isWanted = false
      release()
    }
  }, [app, photo])
  return (
    <span className={styles.thumb}>
      {address ? <img src={address} alt="" /> : <GalleryIcon width={24} height={24} aria-hidden="true" />}
    </span>
  )
}
