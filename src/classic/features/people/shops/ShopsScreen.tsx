/*
 * Lists the shops and lets whoever may manage the firm add, edit, open, close and delete them. The
 * list is loaded when the screen appears and again after the form closes. A card's menu leads to
 * the form, to `toggle` or to `remove`; the last two run on their own through `ShopProvider` and
 * show their success message only once the change is confirmed.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { ModernFAB } from '#classic/kit/controls/ModernFAB.tsx'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { sayNotDone } from '#classic/kit/forms/sayNotDone.ts'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { RowCard } from '#classic/kit/layout/RowCard.tsx'
import { chooseAct } from '#classic/kit/stack/chooseAct.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { fillOf } from '#classic/kit/theme/tones.ts'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopProvider } from '#data/people/shops/ShopProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import {
  AddIcon,
  BlockIcon,
  CallIcon,
  CheckCircleIcon,
  DeleteIcon,
  EditIcon,
  LocationIcon,
  MoreIcon,
  ShopIcon,
} from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { EmptyStateWidget } from '#kit/layout/StateView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { peopleTexts } from '../texts/index.ts'
import { shopFormScreen } from './screens.ts'
import styles from './shops.module.css'

const SHOWN_MS = 4000

export default observer(function ShopsScreen({ close }: ScreenProps<object>) {
  const t = useTexts(peopleTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  // `loadShops` is taken off its provider and called bare, so it has to keep its `this`.
  const { shops, isLoading, failure, hasLoaded, loadShops } = app.get(ShopSelectionProvider)
  // One right governs it all: without it there is no button to add, and the cards get no `onEdit`,
  // which leaves them without a tap and a menu.
  const mayChange = app.get(AuthProvider).may('manageFirm')
  // `void` drops the promise, since an effect may only return a cleanup function. `loadShops` has
  // to be the same function at each render, or the list would be loaded again and again.
  useEffect(() => void loadShops(), [loadShops])
  // Without a shop the form gets no `shop` and makes a new one. The list is loaded again whether
  // or not something was saved, as the form doesn't tell.
  const edit = async (shop?: Shop) => {
    await open(shopFormScreen, shop ? { shop } : {})
    await loadShops()
  }
  // `undefined` stands for "not known yet" and an empty list for "no shops". With no shops and no
  // finished load the value is undefined, so nobody is told too early that there are none; shops
  // that are already there show at once.
  const list = {
    value: shops.length || hasLoaded ? shops : undefined,
    isLoading,
    hasFailed: failure !== undefined,
    failure,
    load: loadShops,
  }
  // The button to add is also left out after a failed load, when the list can't show what exists.
  return (
    <Page
      pad="16px 16px 96px"
      title={t.shops}
      onBack={close}
      bottom={
        mayChange &&
        !failure && <ModernFAB label={t.addShop} icon={<AddIcon />} testId="shops-add" onTap={() => edit()} />
      }
      onRefresh={loadShops}
      testId="shops"
    >
      <LoadView
        of={list}
        failed={t.shopsNotLoaded}
        saysWhy
        retry={common.retry}
        empty={<EmptyStateWidget title={t.noShops} message={t.addFirstShop} Icon={ShopIcon} />}
      >
        {(all) => (
          <div className={styles.cards}>
            {all.map((shop) => (
              <ShopCard key={shop.id} shop={shop} onEdit={mayChange ? () => edit(shop) : undefined} />
            ))}
          </div>
        )}
      </LoadView>
    </Page>
  )
})

/**
 * `typeof ShopIcon` stands for the type of all these icons. Without a color the style sets none,
 * and the icon keeps the one around it.
 */
const small = (Icon: typeof ShopIcon, color?: string) => <Icon width={16} style={{ color }} />

/** `onEdit` is missing for whoever only looks. */
function ShopCard({ shop, onEdit }: { shop: Shop; onEdit: (() => Promise<void>) | undefined }) {
  const t = useTexts(peopleTexts)
  const app = useApp()
  const { id, name, address, phone, isActive } = shop
  const tone = isActive ? 'var(--accent)' : 'var(--ink-soft)'
  // An empty text is returned as it is and draws nothing, so a shop without a phone has no lone
  // call icon.
  const line = (Icon: typeof ShopIcon, text: string) =>
    text && (
      <span className={styles.fact}>
        {small(Icon)}
        <span data-lines="2">{text}</span>
      </span>
    )
  return (
    <RowCard
      lead={<IconBox icon={<ShopIcon width={22} />} tone={tone} fill={fillOf(tone)} />}
      title={name}
      sub={[
        line(LocationIcon, address),
        line(CallIcon, phone),
        <Tag key="status" label={isActive ? t.shopOpen : t.shopClosed} tone={isActive ? 'good' : 'bad'} />,
      ]}
      cardTestId={`shop-${id}`}
      testId={`shop-${id}-open`}
      onTap={onEdit}
      beside={
        onEdit && (
          <IconButton
            label={t.moreOf(name)}
            icon={<MoreIcon width={24} />}
            testId={`shop-${id}-menu`}
            onTap={() => showMenu(app, shop, onEdit)}
          />
        )
      }
    />
  )
}

/**
 * Not a component, so it can't use hooks: the texts come from `Bhasha` and the app is handed in.
 * `edit` already knows its shop and loads the list again afterwards, which is why it takes no
 * argument.
 */
async function showMenu(app: App, shop: Shop, edit: () => Promise<void>) {
  const t = app.get(Bhasha).of(peopleTexts)
  const common = app.get(Bhasha).of(commonTexts)
  // `as const` keeps the values as the literals 'edit', 'toggle' and 'delete' instead of plain
  // strings. The second label and icon show what the tap will do, not how the shop is now.
  const picked = await chooseAct(app, 'toggle', {
    as: 'sheet',
    title: shop.name,
    options: [
      { value: 'edit', label: common.editDetails, icon: small(EditIcon), testId: 'shop-menu-edit' },
      {
        value: 'toggle',
        label: shop.isActive ? t.closeShop : t.openShop,
        icon: small(shop.isActive ? BlockIcon : CheckCircleIcon),
        testId: 'shop-menu-toggle',
      },
      { value: 'delete', label: t.remove, icon: small(DeleteIcon, 'var(--red-live)'), testId: 'shop-menu-delete' },
    ] as const,
  })
  // At most one of the three matches; if nothing was picked, nothing happens.
  if (picked === 'edit') await edit()
  if (picked === 'toggle') await toggle(app, shop)
  if (picked === 'delete') await remove(app, shop)
}

async function toggle(app: App, shop: Shop) {
  const t = app.get(Bhasha).of(peopleTexts)
  // Made anew for each toggle, as there is no form that holds one. After a failure `sayNotDone`
  // gets the same one, with the state it ended in.
  const saving = new SureSave(app)
  const isActive = !shop.isActive
  // The whole shop goes along with one value turned round: an open shop is sent with `isActive`
  // false. The spread comes first, or the old value would win.
  if (await app.get(ShopProvider).updateShop({ ...shop, isActive }, shop, saving)) {
    SnackbarHelper.showSuccess(isActive ? t.shopOpened : t.shopWasClosed)
  } else {
    sayNotDone(app, saving, t.shopNotUpdated)
  }
}

async function remove(app: App, { id, name }: Shop) {
  const t = app.get(Bhasha).of(peopleTexts)
  const older = app.get(Bhasha).of(olderTexts)
  const isDeleted = await askSure({
    title: t.deleteShop,
    text: t.askDelete(name),
    about: <p>{older.cannotBeUndone}</p>,
    yes: t.remove,
    danger: true,
    // Only a 403 gets words of its own; for other refusals `undefined` leaves the wording to
    // `askSure`.
    refused: ({ statusCode }) => (statusCode === 403 ? older.mayNotDeleteShop : undefined),
    testId: 'shop-delete',
    // `askSure` wants a state and not a yes or no: true becomes 'saved', and otherwise the state
    // of the saving tells how far it came.
    save: async (saving) => ((await app.get(ShopProvider).deleteShop(id, saving)) ? 'saved' : saving.state),
  })
  // Stays silent when the question is answered with no or the deletion isn't confirmed.
  if (isDeleted) SnackbarHelper.showSuccess(t.shopDeleted, SHOWN_MS)
}
