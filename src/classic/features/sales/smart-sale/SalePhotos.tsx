/*
 * Shows the photographed pages of a sale as numbered tiles, with a way to view or remove each one
 * and to clear them all. The photos and the reading flag come from `work`, while removals go
 * through `state`. As an observer it redraws when these change, and during reading both ways of
 * removing lose their handlers, though viewing still works.
 */
import { observer } from 'mobx-react-lite'
import { openTakenPhotos } from '#classic/kit/photos/openTakenPhotos.ts'
import { PhotoTile } from '#classic/kit/photos/PhotoTile.tsx'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import type { SaleWork } from '#data/sales/smart-sale/SaleWork.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { DeleteIcon } from '#kit/icons.ts'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { StartState } from './StartState.ts'
import styles from './smartSale.module.css'
import { smartSaleTexts } from './texts/index.ts'

/** The pages that were photographed, in their order. While the server reads them they stay as they are. */
export const SalePhotos = observer(function SalePhotos({ state, work }: { state: StartState; work: SaleWork }) {
  // Taken here because hooks can't be called in the tap handler that needs it.
  const app = useApp()
  const { capturedImages } = useTexts(salesTexts)
  const { viewOrRemove } = useTexts(smartSaleTexts)
  const { clearAll } = useTexts(olderTexts)
  // Tiles are keyed by path, so removing one leaves the others in place while their numbers move
  // up. Numbers count from 1 but test ids from 0: the second photo shows 2 and has
  // `smart-sale-remove-1`.
  return (
    <section className={shared.stack8}>
      <h2>{capturedImages}</h2>
      <ul className={styles.photos}>
        {work.photos.map((photo, at) => (
          <PhotoTile
            key={photo.path}
            photo={photo.file}
            number={at + 1}
            testId="smart-sale-photo"
            removeTestId={`smart-sale-remove-${at}`}
            onView={() => openTakenPhotos(app, [photo.file], { maxZoom: 4 })}
            onRemove={work.isReading ? undefined : () => state.removePhoto(photo)}
          />
        ))}
      </ul>
      <div className={styles.hint}>
        {viewOrRemove}
        <CustomButton
          kind="text"
          danger
          icon={<DeleteIcon />}
          label={clearAll}
          testId="smart-sale-clear"
          onTap={work.isReading ? undefined : state.clearPhotos}
        />
      </div>
    </section>
  )
})
