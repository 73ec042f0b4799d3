import type { Product } from '#classic/data/stock/products/Product.ts'
import { BvBrandName } from '#classic/kit/names/BvBrandName.tsx'
import { sizeShort } from '#classic/kit/names/sizeShort.ts'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import styles from '#kit/pick/PickSheet.module.css'
import { PickSheet } from '#kit/pick/PickSheet.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { useApp } from '#l10n/useApp.ts'
import { askProducts, productSheetShape } from './askProducts.ts'

const shape = { ...productSheetShape, look: 'bv' } as const

/** For a purchase: what is bought first comes first, and everything is offered. */
export const showProductSheet = (shopId: string): Promise<Product | undefined> =>
  showSheet<Product>((close) => <ProductSheet shopId={shopId} onPick={close} />, shape)

/** For a transfer: only what the shop has can leave it. */
export const showProductPicker = (shopId: string): Promise<Product | undefined> =>
  showSheet<Product>((close) => <ProductPicker shopId={shopId} onPick={close} />, shape)

interface Props {
  shopId: string
  onPick: (product?: Product) => void
}

const shared = {
  look: 'bv',
  searchHint: 'ब्रांड खोजें',
  retry: 'Dobara koshish',
  keyOf: ({ id }: Product) => id,
  testIds: { search: 'product-search', list: 'product-list', empty: 'product-empty' },
} as const

function ProductSheet({ shopId, onPick }: Props) {
  const app = useApp()
  return (
    <PickSheet<Product>
      {...shared}
      title="Brand chunein"
      autoFocus
      search={(text) => askProducts(app, { limit: 60, shopId, search: text.trim(), purchasePriority: true })}
      failed="Brand list nahi mili"
      noMatches={(text) => (text ? `Kuchh nahi mila — «${text}»` : 'Kuchh nahi mila')}
      row={(product) => ({
        title: nameOf(product, ` · ${sizeShort(product.size)}`),
        sub: [
          product.costPrice > 0 && `last rate ${formatPaiseRupees(product.costPrice)}`,
          `${product.currentStock ?? 0} in stock`,
        ]
          .filter(Boolean)
          .join(' · '),
      })}
      onPick={(picked) => onPick(picked?.item)}
    />
  )
}

function ProductPicker({ shopId, onPick }: Props) {
  const app = useApp()
  return (
    <PickSheet<Product>
      {...shared}
      title="Brand chunein"
      search={(text) => askProducts(app, { limit: 60, shopId, search: text.trim(), isActive: true })}
      debounce={350}
      failed="products nahi mile"
      noMatches={() => 'Kuchh nahi mila.'}
      row={(product) => {
        const stock = product.currentStock ?? 0
        return {
          title: nameOf(product),
          sub: (
            <span
              className={stock === 0 ? styles.none : undefined}
            >{`${sizeShort(product.size)} · ${stock} in stock`}</span>
          ),
          // More was sold than anybody knew of: there are some.
          isLocked: stock === 0,
        }
      }}
      onPick={(picked) => onPick(picked?.item)}
    />
  )
}

const nameOf = ({ displayName, name, boldStart, boldLength }: Product, suffix = '') => (
  <span className={styles.product}>
    <BvBrandName name={displayName || name} boldStart={boldStart} boldLength={boldLength} suffix={suffix} />
  </span>
)
