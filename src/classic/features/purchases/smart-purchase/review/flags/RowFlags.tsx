/*
 * Draws the chips by which the open points of a row are settled: flags from the comparison of bill
 * and gate pass, a photo that is needed, and a product that the shop doesn't have yet. The
 * components keep no state of their own; they read the row and the review, and a tap hands both on
 * to the function that does the work. Being MobX observers, they are drawn again when observable
 * state they have read changes, for instance once a flag is confirmed or a product is being saved.
 */
import { observer } from 'mobx-react-lite'
import { formatExactRupees } from '#core/money/rupees.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import { AddIcon, CameraIcon, CheckedSealIcon, ForwardIcon, PlusIcon, RefreshIcon } from '#kit/icons.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ActionChip } from '../cards/ActionChip.tsx'
import type { RowProps } from '../cards/RowFrame.tsx'
import { addRowToThisShop, createRowFromCatalog, onboardRowAsNewBrand } from '../pick/onboarding.ts'
import { reviewTexts } from '../texts/index.ts'
import { attachProductPhoto, photoOf } from './attachProductPhoto.ts'
import styles from './flags.module.css'
import { flagLabel, flagLook } from './flagWords.ts'
import { settleFlag } from './settleFlag.tsx'

/** Where bill and gate pass disagree about a row, and whether its product still needs a photo. */
export const RowFlags = observer(function RowFlags({ review, row }: RowProps) {
  const app = useApp()
  const t = useTexts(reviewTexts)
  return (
    <div className={styles.chips}>
      {row.crossValFlags.map((flag, at) => {
        const { icon: Icon, tone } = flagLook(flag)
        // Confirmations are kept by kind, not by flag: when one kind comes twice on a row,
        // confirming it puts the seal on both chips.
        const isConfirmed = row.confirmedWarnings.has(flag.kind)
        return (
          <ActionChip
            // biome-ignore lint/suspicious/noArrayIndexKey: one kind may come twice
            key={at}
            tone={tone}
            icon={<Icon />}
            label={flagLabel(t, flag)}
            after={isConfirmed && <CheckedSealIcon role="img" aria-label={t.confirmed} />}
            testId={`flag-${flag.kind}`}
            onTap={() => settleFlag(app, review, row, flag)}
          />
        )
      })}
      {row.needsImage &&
        (row.photoAttached ? (
          <ActionChip tone="var(--green-deep)" icon={<CheckedSealIcon />} label={t.photoAdded} />
        ) : (
          <ActionChip
            tone="var(--red-deep)"
            icon={<CameraIcon />}
            label={t.photoRequired}
            testId="photo-required"
            onTap={() => attachProductPhoto(app, review, photoOf(row))}
          />
        ))}
    </div>
  )
})

type Texts = TextsOf<typeof reviewTexts>

/**
 * Look, words and deed for each onboardingTier. The keys have to equal the tier's values, as the
 * row's tier is looked up here directly; for a tier without an entry no onboarding action is
 * offered.
 */
const ACTIONS = {
  matched_other_shop: {
    icon: ForwardIcon,
    tone: 'var(--amber-deep)',
    // It is called with the MRP like the others but has no use for it.
    label: (t: Texts) => t.addToThisShop,
    run: addRowToThisShop,
  },
  master_create_shop_product: {
    icon: AddIcon,
    tone: 'var(--indigo)',
    // 0 stands for an MRP that isn't known, and the label then names no price.
    label: (t: Texts, mrp: number) => (mrp > 0 ? t.createFromCatalogAt(formatExactRupees(mrp)) : t.createFromCatalog),
    run: createRowFromCatalog,
  },
  fully_new: { icon: PlusIcon, tone: 'var(--red-deep)', label: (t: Texts) => t.newBrand, run: onboardRowAsNewBrand },
} as const

/** How a product gets into the shop that it hasn't yet. */
export const OnboardingChip = observer(function OnboardingChip({ review, row }: RowProps) {
  const app = useApp()
  const t = useTexts(reviewTexts)
  const { notKnownYet, checkAgain } = useTexts(formTexts)
  // The state is held by the review, not by this chip, so it isn't lost when the card is taken off
  // the screen.
  const state = review.newProducts.stateOf(row)
  // The cast only satisfies the compiler. At run time the tier may be missing or have no entry, so
  // action can be undefined and is checked below.
  const action = ACTIONS[row.onboardingTier as keyof typeof ACTIONS]
  // This has to come before the onboarding action. While it isn't known how the last attempt
  // ended, the product may exist already, so only another check is offered and not a second
  // creation.
  if (state === 'unknown') {
    return (
      <div className={styles.chips}>
        <span role="alert">{notKnownYet}</span>
        <ActionChip
          tone="var(--amber-deep)"
          icon={<RefreshIcon />}
          label={checkAgain}
          testId="onboard-again"
          onTap={() => review.newProducts.again(row)}
        />
      </div>
    )
  }
  // Once it has a product, another tap would only make a second one.
  if (!action || row.userAddedProductId !== undefined) return null
  // The capital letter is needed: JSX takes a lowercase tag for an HTML element.
  const Icon = action.icon
  return (
    <div className={styles.chips}>
      <ActionChip
        tone={action.tone}
        icon={<Icon />}
        label={action.label(t, row.onboardingPayload?.masterMrp ?? 0)}
        isBusy={state === 'saving'}
        testId={`onboard-${row.onboardingTier}`}
        onTap={() => action.run(app, review, row)}
      />
    </div>
  )
})
