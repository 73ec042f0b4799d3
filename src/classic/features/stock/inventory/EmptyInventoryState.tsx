import { brandImportScreen, customBrandScreen } from '#classic/features/stock/brands/screens.ts'
import { aiStockSetupScreen } from '#classic/features/stock/stock-setup/screens.ts'
import {
  AddShopIcon,
  BeerIcon,
  BulbIcon,
  GlassIcon,
  NothingFoundIcon,
  SparkleIcon,
  StockIcon,
  UploadIcon,
} from '#kit/icons.ts'
import { StateView } from '#kit/layout/StateView.tsx'
import type { Door } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { BigCard } from './BigCard.tsx'
import styles from './inventory.module.css'
import type { GridInput } from './screens.ts'

const LARGE = { width: 70, height: 70 }

interface Props {
  input: Pick<GridInput, 'kind' | 'size'>
  onAdded: () => unknown
}

const nameOf = ({ kind, size }: Props['input']) => (kind === 'Beer' ? [kind, size].filter(Boolean).join(' · ') : '')

/** What the shop has stands in its register already: from there it becomes the opening stock. */
export function StockSetupCard({ input, onAdded }: Props) {
  const { kind, size } = input
  const name = nameOf(input)
  const setUp = async () => {
    const categoryName = kind === 'Beer' ? kind : undefined
    if (await open(aiStockSetupScreen, { categoryName, size })) await onAdded()
  }
  return (
    <BigCard
      icon={<SparkleIcon />}
      title={name ? `AI Stock Setup for ${name}` : 'AI Stock Setup'}
      subtitle="Scan your register photo, AI fills the products"
      fill="var(--accent)"
      testId="empty-setup"
      onTap={setUp}
    />
  )
}

/** The shop has nothing of that kind. */
export function NoProducts({ input, onAdded }: Props) {
  const addFrom = (door: Door<object, true>) => async () => {
    if (await open(door)) await onAdded()
  }
  return (
    <div className={styles.empty} data-testid="inventory-empty">
      <StateView
        shape="stepwise"
        look="older"
        icon={<StockIcon {...LARGE} />}
        title="No Products Yet"
        text={"Let's build your inventory!\nChoose how you want to add products:"}
      />
      <StockSetupCard input={input} onAdded={onAdded} />
      <BigCard
        icon={<AddShopIcon />}
        title="Create Custom Brand"
        subtitle="Add your own brands with custom variants"
        fill="var(--purple)"
        testId="empty-custom"
        onTap={addFrom(customBrandScreen)}
      />
      <BigCard
        icon={<UploadIcon />}
        title="Bulk Import (Excel)"
        subtitle="Import multiple brands from Excel file"
        fill="var(--green-deep)"
        testId="empty-import"
        onTap={addFrom(brandImportScreen)}
      />
      <p className={styles.tip}>
        <BulbIcon width={20} height={20} aria-hidden="true" />
        Tip: Use the Quick Actions button below for faster access!
      </p>
    </div>
  )
}

export const NoSearchResults = () => (
  <StateView
    kind="noResults"
    shape="stepwise"
    look="older"
    icon={<NothingFoundIcon {...LARGE} color="var(--warn)" />}
    title="No Results Found"
    text="Try a different search term or check your spelling."
    testId="inventory-nothing-found"
  />
)

/** Nothing of that view is in stock. */
export function CategoryEmptyState({ input, onAdded }: Props) {
  const { kind } = input
  const name = nameOf(input)
  const text = name
    ? `Onboard ${kind} brands or use AI Stock Setup to scan a register and add products in one tap.`
    : 'Add products to your inventory to get started.'
  return (
    <div className={styles.empty} data-testid="inventory-view-empty">
      <StateView
        look="older"
        icon={kind === 'Beer' ? <BeerIcon {...LARGE} /> : <GlassIcon {...LARGE} />}
        title={name ? `No ${name} products yet` : 'No products in this view'}
        text={text}
      />
      <StockSetupCard input={input} onAdded={onAdded} />
    </div>
  )
}
