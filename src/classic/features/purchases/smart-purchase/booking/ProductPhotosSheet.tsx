import { useState } from 'react'
import type { ImageRequiredProduct } from '#classic/data/purchases/smart-purchase/applyOutcome.ts'
import type { LabelFace } from '#data/stock/stock/verifyProduct.ts'
import { Button, CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { CameraIcon, CheckIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import styles from './booking.module.css'

interface Props {
  products: readonly ImageRequiredProduct[]
  /** Gives a product the photo of its label; false when it still has none. */
  attach: (product: ImageRequiredProduct, face: LabelFace) => Promise<boolean>
}

/** Products whose bottles can't be booked before somebody has photographed them. true: they are, and he goes on. */
export const askProductPhotos = async (props: Props): Promise<boolean> =>
  props.products.length === 0 ||
  (await showSheet<boolean>((close) => <ProductPhotosSheet {...props} onSubmit={() => close(true)} />, {
    look: 'older',
    maxHeight: 0.9,
  })) === true

const WORDS: Readonly<Record<LabelFace, string>> = { front: 'Front', back: 'Back' }

/** One that lacks neither is asked for its front. */
function facesOf({ missingFront, missingBack }: ImageRequiredProduct): readonly LabelFace[] {
  if (!missingBack) return ['front']
  return missingFront ? ['front', 'back'] : ['back']
}

function ProductPhotosSheet({ products, attach, onSubmit }: Props & { onSubmit: () => void }) {
  const [done, setDone] = useState<readonly string[]>([])
  const keyOf = ({ productId }: ImageRequiredProduct, face: LabelFace) => `${productId}|${face}`
  const take = async (product: ImageRequiredProduct, face: LabelFace) => {
    if (await attach(product, face)) setDone((before) => [...before, keyOf(product, face)])
  }
  const isWhole = (product: ImageRequiredProduct) =>
    facesOf(product).every((face) => done.includes(keyOf(product, face)))
  const areAll = products.every(isWhole)
  return (
    <div className={styles.sheet}>
      <SheetHead
        title={
          <span className={styles.heading}>
            <CameraIcon width={22} height={22} color="var(--red-deep)" aria-hidden="true" />
            Product photo required
          </span>
        }
      />
      <p>
        Add a Front and Back photo for each product below before this purchase can be saved. The back photo should show
        the MRP.
      </p>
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
                <Tag key={face} tone="good" icon={<CheckIcon aria-hidden="true" />} label={`${WORDS[face]} added`} />
              ) : (
                <Button
                  key={face}
                  look="older"
                  danger
                  minHeight={44}
                  icon={<CameraIcon aria-hidden="true" />}
                  label={`${WORDS[face]} photo`}
                  testId={`photo-${at}-${face}`}
                  onTap={() => take(product, face)}
                />
              ),
            )}
          </div>
        </Card>
      ))}
      <CustomButton
        label={areAll ? 'Submit purchase' : 'Add all photos to continue'}
        accent="var(--green-deep)"
        testId="photos-submit"
        onTap={areAll ? onSubmit : undefined}
      />
    </div>
  )
}
