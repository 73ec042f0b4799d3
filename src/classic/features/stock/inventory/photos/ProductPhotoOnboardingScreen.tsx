/*
 * Shows the products that getPhotoStatus returns for one category and shop, and lets the user
 * photograph the front and back label of each. The cards, the count and the progress bar all read
 * the same LabelPhotos objects, which live as long as the screen stays mounted. Taking a photo on
 * a card changes such an object, the observers draw again, and once no product is left the button
 * at the foot closes the screen with true. Where a photo reads differently from what is known, the
 * card asks whether to use the reading or keep the current data.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { LabelPhotos } from '#data/stock/products/LabelPhotos.ts'
import { getPhotoStatus, type PhotoStatusProduct } from '#data/stock/products/PhotoStatus.ts'
import type { LabelFace } from '#data/stock/products/verifyProduct.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { CameraIcon, CheckCircleIcon, SparkleIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { ProgressBar } from '#kit/layout/ProgressBar.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { pickLabelPhoto } from '#kit/photos/pickLabelPhoto.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PhotoOnboardingInput } from '../screens.ts'
import { inventoryTexts } from '../texts/index.ts'
import styles from './photos.module.css'

/** What was photographed in this visit stays, also when the server still misses it. */
function visit(app: App) {
  // One id for the whole visit: every LabelPhotos made below gets it, whichever product it belongs
  // to.
  const batchId = crypto.randomUUID()
  const all = new Map<string, LabelPhotos>()
  // The missing flags count only when a product is first seen. Later calls with the same id return
  // the object already in the map, so a reloaded list that still says missingFront does not undo a
  // front photo taken here.
  return ({ id, name, missingFront, missingBack }: PhotoStatusProduct): LabelPhotos => {
    const labels =
      all.get(id) ?? new LabelPhotos(app, { id, name, hasFront: !missingFront, hasBack: !missingBack }, batchId)
    all.set(id, labels)
    return labels
  }
}

/**
 * Both faces are needed; a product with only its front photographed still counts as left.
 */
const isDone = ({ front, back }: LabelPhotos): boolean => front.isThere && back.isThere

export default observer(function ProductPhotoOnboardingScreen(props: ScreenProps<PhotoOnboardingInput, true>) {
  const t = useTexts(inventoryTexts)
  const common = useTexts(commonTexts)
  const { shopId, category, close } = props
  const app = useApp()
  // The initializer runs once per mount. Calling visit(app) straight in the render would start
  // with an empty map each time and lose the photos and doubts gathered so far.
  const [labelsOf] = useState(() => visit(app))
  // Category and shop are the dependencies because the list is asked for exactly these two.
  const status = useLoad((app) => new Load(app, () => getPhotoStatus(app, category, shopId)), [category, shopId])
  // Empty while the status has no value yet, so the counts below are 0 and no foot is drawn until
  // products arrive.
  const products = status.value?.products ?? []
  // Counted from the visit's objects and not from the server's flags, so it moves on as soon as a
  // card is finished. With 5 products of which 3 have both photos, done is 3 and left is 2.
  const done = products.filter((one) => isDone(labelsOf(one))).length
  const left = products.length - done
  // With an empty list the StateView below brings its own button with the same test id, so only
  // one of the two is ever on screen. While something is left, the button has no onTap and merely
  // tells how many.
  const foot = products.length > 0 && (
    <PageFoot>
      <CustomButton
        minHeight={48}
        label={left > 0 ? t.leftToPhotograph(left) : t.allPhotosAdded}
        accent="var(--green-deep)"
        testId="photos-done"
        onTap={left > 0 ? undefined : () => close(true)}
      />
    </PageFoot>
  )
  // Both done buttons close with true, which tells the opener that the photos are complete.
  return (
    <Page pad="16px" title={t.addPhotos} onBack={close} backTestId="photos-back" bottom={foot} testId="product-photos">
      <LoadView of={status} failed={t.productsNotLoaded} saysWhy retry={common.retry}>
        {() =>
          products.length === 0 ? (
            <StateView
              icon={<CheckCircleIcon width={72} color="var(--good)" />}
              title={t.allHavePhotos}
              text={t.mayPurchaseNow}
              action={{ label: common.done, testId: 'photos-done', onTap: () => close(true) }}
            />
          ) : (
            <div className={styles.page}>
              <p data-testid="photos-count">
                <b>{t.photographedOf(done, products.length)}</b>
              </p>
              <ProgressBar done={done} total={products.length} label={t.photographed} height={8} color="var(--good)" />
              <p className={shared.soft13}>{t.bothPhotosNeeded}</p>
              {products.map((product) => (
                <ProductCard key={product.id} product={product} labels={labelsOf(product)} shopId={shopId} />
              ))}
            </div>
          )
        }
      </LoadView>
    </Page>
  )
})

interface CardProps {
  product: PhotoStatusProduct
  labels: LabelPhotos
  shopId: string
}

/**
 * The const assertion keeps the literal types, so a face can index both labels and the texts.
 */
const FACES = ['front', 'back'] as const

/**
 * Joins whichever of name and price is there. The price is left out only when undefined, so 0
 * would still be formatted; with neither, the result is empty text, which hides the line that
 * shows what was taken.
 */
const wordsOf = (name: string | number | undefined, mrp: string | number | undefined): string =>
  [name, mrp !== undefined && formatExactRupees(Number(mrp))].filter(Boolean).join('  ·  ')

const ProductCard = observer(function ProductCard({ product, labels, shopId }: CardProps) {
  const app = useApp()
  const t = useTexts(inventoryTexts)
  const common = useTexts(commonTexts)
  const { id, name, size } = product
  const { notKnownYet } = useTexts(formTexts)
  // Spans the whole of accept, while labels.isSending speaks for the photos; either one switches
  // off the buttons of this card.
  const [isDeciding, decide] = useState(false)
  const { front, back, doubts } = labels
  const isBusy = labels.isSending || isDeciding
  // True when a decision was sent and its outcome is unknown. Keeping the current data is then
  // blocked, since the reading may already have been accepted; "use this" stays open so that the
  // same decision can be tried again.
  const isOpen = doubts.some(({ decision }) => decision.saving.state === 'unknown')
  // Only a failed answer gets a message. No answer at all ends silently, and a success shows
  // itself through the marks and the count.
  const take = async (face: LabelFace) => {
    const answer = await labels.take(face, shopId, pickLabelPhoto)
    if (answer && !answer.success) SnackbarHelper.showError(failureText(app.get(Bhasha), answer, t.photoNotAttached))
  }
  // The result is the failed decision, or nothing when all went well. A failure that is no longer
  // current is dropped without a word, and an unknown outcome gets its own text, because calling
  // it a refusal would claim more than is known.
  const accept = async () => {
    decide(true)
    const failed = await labels.acceptReadings()
    decide(false)
    if (!failed) return SnackbarHelper.showSuccess(t.readingTaken)
    if (!failed.isCurrent) return
    const { state, refusal } = failed
    SnackbarHelper.showError(
      state === 'unknown' ? notKnownYet : failureText(app.get(Bhasha), refusal, t.readingNotTaken),
    )
  }
  // What the photos have filled in: the name comes from the front label, the price from the back
  // one.
  const taken = wordsOf(front.taken, back.taken)
  return (
    <Card testId={`photos-${id}`} line={isDone(labels) ? 'var(--good)' : undefined}>
      <div className={styles.card}>
        <h2>
          <span>{front.taken ?? name}</span>
          {size && <Tag label={sizeLabel(size)} />}
          {isDone(labels) && <CheckCircleIcon width={22} color="var(--good)" aria-label={common.done} />}
        </h2>
        <div className={styles.pair}>
          {FACES.map((face) => {
            // The busy look belongs to the face being sent, but isBusy takes the tap from both
            // faces, so a second photo cannot start in the meantime.
            const { isThere, isSending } = labels[face]
            const Icon = isThere ? CheckCircleIcon : CameraIcon
            return (
              <CustomButton
                key={face}
                kind="outlined"
                icon={<Icon color={isThere ? 'var(--green-deep)' : 'var(--red-deep)'} />}
                label={isThere ? `${t[face]} ✓` : t[face === 'front' ? 'frontPhoto' : 'backPhoto']}
                accent={isThere ? 'var(--green-deep)' : undefined}
                busy={isSending}
                testId={`photos-${face}-${id}`}
                onTap={isBusy ? undefined : () => take(face)}
              />
            )
          })}
        </div>
        {taken && (
          <p className={styles.taken}>
            <SparkleIcon width={18} />
            {t.updatedFromPhoto(taken)}
          </p>
        )}
        {doubts.length > 0 && (
          <div className={styles.doubt} data-testid={`photos-doubt-${id}`}>
            <p>{t.photoReads(wordsOf(front.doubt?.reading, back.doubt?.reading))}</p>
            <div className={styles.pair}>
              <CustomButton
                accent="var(--green-deep)"
                label={t.useThis}
                testId={`photos-use-${id}`}
                onTap={isBusy ? undefined : accept}
              />
              <CustomButton
                kind="outlined"
                label={t.keepCurrent}
                testId={`photos-keep-${id}`}
                onTap={isBusy || isOpen ? undefined : labels.keepCurrent}
              />
            </div>
          </div>
        )}
      </div>
    </Card>
  )
})
