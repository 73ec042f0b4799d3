/*
 * Asks for the details of a product that has to be created, and resolves to them, or to undefined
 * when cancelled. The form starts from an earlier attempt if there is one, otherwise from what the
 * row of the bill tells. While it is open all numbers are kept as text, just as typed; they become
 * numbers on "create", and the sheet closes only if every one of them will do. The sheet itself
 * sends nothing: that is left to the caller.
 */
import { useState } from 'react'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { kindOf } from '#data/stock/products/goodsKind.ts'
import type { NewProductOnboardForm } from '#data/stock/smart-purchase/reviewCalls.ts'
import { rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import type { SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { isUnread } from '#data/stock/stock/bottleKey.ts'
import { readSize } from '#data/stock/stock/bottleSize.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { ChoiceField } from '#kit/controls/ChoiceField.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { exactRupees } from '../rupees.ts'
import { reviewTexts } from '../texts/index.ts'
import styles from './pick.module.css'

type Category = NewProductOnboardForm['category']

/** A brand that no catalogue has. `before`: what was typed when it couldn't be created. */
export const askNewProduct = (
  row: SmartPurchaseItem,
  before?: NewProductOnboardForm,
): Promise<NewProductOnboardForm | undefined> =>
  showSheet<NewProductOnboardForm>((close) => <NewProductOnboardSheet row={row} before={before} onCreate={close} />, {
    maxHeight: 0.8,
  })

interface Props {
  row: SmartPurchaseItem
  before: NewProductOnboardForm | undefined
  /**
   * Called with a form it creates, called with nothing it cancels; both close the sheet, as this
   * is the sheet's own close.
   */
  onCreate: (form?: NewProductOnboardForm) => void
}

/**
 * Gives an amount as text for a field, without the first character of the formatted one. Zero or
 * less gives an empty field, so an unknown cost has to be typed rather than passing as 0.
 */
const plain = (rupees: number) => (rupees > 0 ? exactRupees(rupees).slice(1) : '')

/** Only its name can tell the new product from the same beer in glass: its size is sent in millilitres. */
export function nameForNew({ onboardingPayload, brandName, size }: SmartPurchaseItem): string {
  const name = onboardingPayload?.suggestedBrandName ?? brandName
  // The pack is looked for in the size and keeps its spelling: "Gold Beer" with the size "500ml
  // Can" becomes "Gold Beer Can". A name that already tells its pack stays as it is, so the word
  // isn't added twice, and so does one that counts as unread.
  const [pack] = /can|pet|tetra/i.exec(size) ?? []
  return !pack || isUnread(name) || readSize(name).pack ? name : `${name} ${pack}`
}

function startOf(row: SmartPurchaseItem, before: NewProductOnboardForm | undefined) {
  // The fields work on text, so the three numbers of the earlier form are turned back into it; the
  // rest is taken over unchanged.
  if (before) return { ...before, sizeMl: `${before.sizeMl}`, mrp: `${before.mrp}`, cost: `${before.cost}` }
  const { suggestedSizeMl, billCostPrice } = row.onboardingPayload ?? {}
  // The suggestion wins over the row's own size. ?? passes over only a missing one, so a suggested
  // 0 is kept and then leaves the field empty, as does any size below 1.
  const size = suggestedSizeMl ?? row.sizeMl
  // The MRP starts empty because nothing is taken from the row for it. As "create" wants more than
  // 0, it has to be typed.
  return {
    brandName: nameForNew(row),
    sizeMl: size >= 1 ? `${size}` : '',
    category: kindOf(row.category),
    mrp: '',
    cost: plain(billCostPrice ?? rowValues(row).costPerBottle),
  }
}

function NewProductOnboardSheet({ row, before, onCreate }: Props) {
  const t = useTexts(reviewTexts)
  const { category, english, beer } = useTexts(olderTexts)
  const { cancel } = useTexts(commonTexts)
  const categories: readonly { value: Category; label: string }[] = [
    { value: 'English', label: english },
    { value: 'Beer', label: beer },
  ]
  // The function runs on the first render only, so drawing the sheet again doesn't overwrite what
  // was typed.
  const [typed, setTyped] = useState(() => startOf(row, before))
  // Called with a key, it gives the handler for that field, which replaces one value and keeps the
  // others.
  const type = (key: keyof typeof typed) => (text: string) => setTyped({ ...typed, [key]: text })
  const create = () => {
    const form = {
      brandName: typed.brandName.trim(),
      sizeMl: Number(typed.sizeMl),
      category: typed.category,
      mrp: Number(typed.mrp),
      cost: Number(typed.cost),
    }
    // Empty fields need no test of their own: Number('') is 0 and fails these, and NaN fails each
    // comparison too. On failure the sheet stays open with everything typed still in it.
    if (form.brandName && form.sizeMl >= 1 && form.mrp > 0 && form.cost > 0) onCreate(form)
    else SnackbarHelper.showError(t.fillAll, 2000)
  }
  return (
    <div className={styles.sheet}>
      <SheetHead title={t.addNewBrand} />
      <p>{t.addNewBrandExplained}</p>
      <CustomTextField
        label={t.brandName}
        hint={t.brandHint}
        value={typed.brandName}
        testId="brand-name"
        onChange={type('brandName')}
      />
      <CustomTextField
        label={t.sizeMl}
        hint="750"
        value={typed.sizeMl}
        keyboard="numeric"
        filter="whole"
        testId="brand-size"
        onChange={type('sizeMl')}
      />
      <ChoiceField
        label={category}
        items={categories}
        value={typed.category}
        onPick={(picked) => setTyped({ ...typed, category: picked })}
      />
      <SideBySide>
        <CustomTextField
          label={t.mrpRupees}
          keyboard="decimal"
          filter="decimal2"
          hint="1500"
          value={typed.mrp}
          testId="brand-mrp"
          onChange={type('mrp')}
        />
        <CustomTextField
          label={t.costRupees}
          keyboard="decimal"
          filter="decimal2"
          hint="1100"
          value={typed.cost}
          testId="brand-cost"
          onChange={type('cost')}
        />
      </SideBySide>
      <SideBySide>
        <CustomButton kind="outlined" label={cancel} onTap={() => onCreate()} />
        <CustomButton label={t.create} testId="brand-create" onTap={create} />
      </SideBySide>
    </div>
  )
}
