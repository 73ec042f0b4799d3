/*
 * Opens a dialog in which a short name for a product is typed and given to one shop or to all.
 * Text and scope are held in the dialog, while one `SureSave` carries the request and is shared by
 * the fields and the buttons. It closes with `true` once the save comes back as 'saved';
 * cancelling answers undefined.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { BrandAliasService } from '#data/stock/brands/BrandAliasService.ts'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { PickLine } from '#kit/controls/PickLine.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { useWork } from '#kit/forms/useWork.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './askNewShortcut.module.css'
import { ShortcutButtons } from './ShortcutButtons.tsx'
import { pickTexts } from './texts/index.ts'

interface Given {
  /**
   * Shown above the field, so that it is clear what gets the name; only the id is sent.
   */
  readonly product: { readonly id: string; readonly name: string; readonly detail?: string | undefined }
  /** Missing where no shop is chosen: then it can only hold for all. */
  readonly shop?: Pick<Shop, 'id' | 'name'> | undefined
  /** The ids of the shortcuts that are there already. */
  readonly known: readonly string[]
}

/** Asks what the registers call a product, and tells it to the server. Answers true once it is there. */
export const askNewShortcut = (app: App, given: Given): Promise<true | undefined> =>
  pageStack.push<true>({
    as: 'dialog',
    shape: { label: app.get(Bhasha).of(pickTexts).addShortcut },
    content: (close) => <NewShortcut {...given} close={close} />,
  })

/**
 * Counted after trimming: " a " has a length of 1 and can't be saved, "ab" can.
 */
const SHORTEST = 2

const NewShortcut = observer(function NewShortcut({
  product,
  shop,
  known,
  close,
}: Given & { close: (isAdded?: true) => void }) {
  const app = useApp()
  const t = useTexts(pickTexts)
  // Made in the initializer, so that rendering again at each letter keeps the same save and its
  // state.
  const [saving] = useState(() => new SureSave(app))
  const [typed, type] = useState('')
  // Without a shop this starts as true, and the line that would make it false is disabled.
  const [isForAll, setForAll] = useState(!shop)
  const work = useWork(() => ({ typed, isForAll }))
  const text = typed.trim()
  const save = async () => {
    // An undefined `shopId` stands for all shops. That is also why the scope must start at all
    // when there is no shop: `shop?.id` would be undefined just the same.
    const alias = { text, productId: product.id, shopId: isForAll ? undefined : shop?.id }
    // Any other outcome keeps the dialog open with what was typed, and the buttons go on from the
    // state in `saving`.
    if ((await app.get(BrandAliasService).add(saving, alias, known)) === 'saved') close(true)
  }
  return (
    <DialogFrame title={t.addShortcut}>
      <p className={styles.about}>
        <b>{t.shortcutFor(product.name)}</b>
        {product.detail && <span>{product.detail}</span>}
      </p>
      <SureFields of={saving} work={work}>
        <CustomTextField
          label={t.shortcutText}
          hint={t.shortcutHint}
          autoFocus
          value={typed}
          testId="shortcut-text"
          onChange={type}
        />
        <fieldset>
          <legend className={styles.legend}>{t.applyTo}</legend>
          <PickLine
            group="shortcut-scope"
            title={shop?.name ? t.thisShopNamed(shop.name) : t.thisShop}
            isPicked={!isForAll}
            disabled={!shop}
            testId="shortcut-shop"
            onPick={() => setForAll(false)}
          />
          <PickLine
            group="shortcut-scope"
            title={t.allOurShops}
            isPicked={isForAll}
            testId="shortcut-tenant"
            onPick={() => setForAll(true)}
          />
        </fieldset>
      </SureFields>
      <ShortcutButtons
        of={saving}
        label={t.saveShortcut}
        refused={t.shortcutNotAdded}
        unsafe={t.shortcutUnsafe}
        onSave={text.length >= SHORTEST ? save : undefined}
        onCancel={close}
      />
    </DialogFrame>
  )
})
