/*
 * Holds up a booking until the required label photos are there. askProductPhotos answers true at
 * once for an empty list; otherwise it opens a sheet in which each product gets a button for each
 * face that is asked for. A tap runs the caller's attach, and a success is noted in the sheet's
 * own state, which turns the button into a tag. Once no face is left over, the last button closes
 * the sheet with true. Any other way of closing it counts as false.
 */
import { useState } from 'react'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { LabelFace } from '#data/stock/products/verifyProduct.ts'
import type { ImageRequiredProduct } from '#data/stock/smart-purchase/applyOutcome.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { CameraIcon, CheckIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './booking.module.css'
import { bookingTexts } from './texts/index.ts'

interface Props {
  products: readonly ImageRequiredProduct[]
  /** Gives a product the photo of its label; false when it still has none. */
  attach: (product: ImageRequiredProduct, face: LabelFace) => Promise<boolean>
}

/** Products whose bottles can't be booked before somebody has photographed them. true: they are, and he goes on. */
export const askProductPhotos = async (props: Props): Promise<boolean> =>
  props.products.length === 0 ||
  (await showSheet<boolean>((close) => <ProductPhotosSheet {...props} onSubmit={() => close(true)} />, {
    maxHeight: 0.9,
  })) === true

/**
 * The first word of each pair labels the button that takes the photo, the second the tag that
 * replaces it.
 */
const WORDS = { front: ['frontPhoto', 'frontAdded'], back: ['backPhoto', 'backAdded'] } as const

/** A product that lacks neither photo is asked for its front. */
function facesOf({ missingFront, missingBack }: ImageRequiredProduct): readonly LabelFace[] {
  // A product that lacks only its back gets past this line and is asked for the back alone; one
  // that lacks both is asked for the front first. The result is never empty, so no product counts
  // as whole before a photo was attached.
  if (!missingBack) return ['front']
  return missingFront ? ['front', 'back'] : ['back']
}

function ProductPhotosSheet({ products, attach, onSubmit }: Props & { onSubmit: () => void }) {
  const t = useTexts(bookingTexts)
  // The products passed in keep their missing flags, so this list alone tells what was added
  // since. It goes away with the sheet, and a new one starts empty.
  const [done, setDone] = useState<readonly string[]>([])
  // Made from the product and not from its row: two rows that name one product share their keys,
  // and one photo settles both.
  const keyOf = ({ productId }: ImageRequiredProduct, face: LabelFace) => `${productId}|${face}`
  const take = async (product: ImageRequiredProduct, face: LabelFace) => {
    // Adds to the latest list and not to the one from the time of the tap. Two photos may be under
    // way at once, and the one that ends later would otherwise wipe out the other's key. On false
    // the button stays, and he can try again.
    if (await attach(product, face)) setDone((before) => [...before, keyOf(product, face)])
  }
  const isWhole = (product: ImageRequiredProduct) =>
    facesOf(product).every((face) => done.includes(keyOf(product, face)))
  // Decides both the label and the action of the last button, which has no action while a photo is
  // still to come.
  const areAll = products.every(isWhole)
  return (
    <div className={styles.sheet}>
      <SheetHead
        title={
          <span className={styles.heading}>
            <CameraIcon width={22} color="var(--red-deep)" />
            {t.photosRequired}
          </span>
        }
      />
      <p>{t.photosRequiredExplained}</p>
      {products.map((product, at) => (
        <Card
          // biome-ignore lint/suspicious/noArrayIndexKey: two rows may name one product
          key={at}
          look="older"
          pad={12}
          fill={isWhole(product) ? 'var(--good-fill)' : 'var(--red-wash)'}
        >
          <b>{product.name || product.productId}</b>
          <div className={styles.faces}>
            {facesOf(product).map((face) =>
              done.includes(keyOf(product, face)) ? (
                <Tag key={face} tone="good" icon={<CheckIcon />} label={t[WORDS[face][1]]} />
              ) : (
                <CustomButton
                  key={face}
                  danger
                  minHeight={44}
                  icon={<CameraIcon />}
                  label={t[WORDS[face][0]]}
                  testId={`photo-${at}-${face}`}
                  onTap={() => take(product, face)}
                />
              ),
            )}
          </div>
        </Card>
      ))}
      <CustomButton
        label={areAll ? t.submitWithPhotos : t.addAllPhotos}
        accent="var(--green-deep)"
        testId="photos-submit"
        onTap={areAll ? onSubmit : undefined}
      />
    </div>
  )
}
