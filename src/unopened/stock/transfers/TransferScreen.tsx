/*
 * Lets a shop send stock to another one, and shows the transfers still pending for it in both
 * directions. The sender is the shop handed in, else the selected one, and is passed to a
 * TransferState that lives as long as the screen. The upper part fills that state through pickers
 * and a quantity dialog, then sends it. The lower part loads the pending transfers and splits them
 * by direction. Sending, deciding and refreshing all run the same load again, which keeps the list
 * in step.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useLayoutEffect, useState } from 'react'
import { TransferState } from '#classic/features/stock/transfers/TransferState.ts'
import styles from '#classic/features/stock/transfers/transfers.module.css'
import { BvHeader } from '#classic/kit/layout/BvHeader.tsx'
import { BvBrandName } from '#classic/kit/names/BvBrandName.tsx'
import { showProductPicker } from '#classic/kit/pick/productPickers.tsx'
import { showShopPicker } from '#classic/kit/pick/showShopPicker.tsx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import type { StockTransfer, StockTransferLine } from '#data/stock/transfers/StockTransfer.ts'
import { StockTransferService } from '#data/stock/transfers/StockTransferService.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { MailIcon } from '#kit/icons.ts'
import { BvCard } from '#kit/layout/Card.tsx'
import { BvHint, BvNote, BvSection } from '#kit/layout/FormText.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { BvKankaal } from '#kit/layout/Skeleton.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { useApp } from '#l10n/useApp.ts'
import type { TransferInput } from '#unopened/stock/transfers/screens.ts'
import { askQuantity } from './askQuantity.tsx'
import { IncomingTransfer } from './IncomingTransfer.tsx'
import { OutgoingTransfer } from './OutgoingTransfer.tsx'
import { brandAndSize } from './transferWords.ts'

export default observer(function TransferScreen({ from: given, close }: ScreenProps<TransferInput>) {
  const app = useApp()
  const { selectedShop, ensureLoaded } = app.get(ShopSelectionProvider)
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  // Built once per mounted screen. The layout effect below hands it the sender before the browser
  // paints, and again when the shop's id changes, but not when the same shop merely arrives as
  // another object.
  const [state] = useState(() => new TransferState(app))
  const from = given ?? selectedShop
  // An empty id stands for no shop: the load then gives an empty list without asking the server,
  // and the page shows a note instead of the list.
  const shopId = from?.id ?? ''
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same shop may be another object
  useLayoutEffect(() => state.sendFrom(from), [state, shopId])
  const pending = useLoad((app) => new Load(app, async () => (shopId ? readPending(app, shopId) : [])), [shopId])
  return (
    <Page
      look="bv"
      pad="12px 14px 24px"
      top={<BvHeader back="Back" title="Stock transfer" onBack={close} />}
      onRefresh={pending.load}
      testId="transfer"
    >
      <div className={styles.page}>
        <BvSection caption="Bhejne wali dukaan" top={0} />
        <Sending state={state} onSent={pending.load} />
        <BvSection caption="Paane wali dukaan" />
        {shopId ? (
          <LoadView
            of={pending}
            skeleton={<BvKankaal rows={2} />}
            failed="transfers nahi mile"
            saysWhy
            icon={<MailIcon width={40} />}
            retry="Dobara koshish"
          >
            {(all) => <Waiting all={all} shopId={shopId} onDecided={pending.load} />}
          </LoadView>
        ) : (
          <BvNote kind="soft" text="Koi dukaan chuni nahi hai." />
        )}
      </div>
    </Page>
  )
})

/** What comes can only be counted by its items, and a list may be without them. */
async function readPending(app: App, shopId: string): Promise<StockTransfer[] | ApiResponse<StockTransfer[]>> {
  const service = app.get(StockTransferService)
  const answer = await service.getTransfers(shopId, 'pending')
  // A failure goes back whole. Turned into an empty list, it would read as if nothing were
  // pending.
  if (!answer.success || !answer.data) return answer
  const whole = answer.data.map(async (one) => {
    // Only an incoming transfer without items costs a second request. Of one outgoing, one
    // incoming with items and one incoming without, just the last is fetched by its id.
    if (one.toShopId !== shopId || one.items.length > 0) return one
    // If that request brings no data, the bare entry stays, so the transfer still appears in the
    // list.
    return (await service.getTransfer(one.id)).data ?? one
  })
  // The extra requests run side by side, and the result keeps the order of the list.
  return Promise.all(whole)
}

interface SendingProps {
  state: TransferState
  onSent: () => unknown
}

const Sending = observer(function Sending({ state, onSent }: SendingProps) {
  const app = useApp()
  const { from, to, lines, entry } = state
  const pickTo = async () => {
    // The sender is left out, so the picker can't offer a transfer from a shop to itself.
    const others = app.get(ShopSelectionProvider).shops.filter(({ id }) => id !== from?.id)
    if (others.length === 0) return snack('Doosri dukaan nahi mili (server ki suchi khali).', { tone: 'error' })
    const shop = await showShopPicker({ shops: others, currentId: to?.id })
    if (shop) state.sendTo(shop)
  }
  const addLine = async () => {
    if (!from) return snack('Koi dukaan chuni nahi hai.', { tone: 'error' })
    const product = await showProductPicker(from.id)
    // The sender may change while the picker is open. The product and its stock belong to the shop
    // it was opened for, so the choice is dropped unless state.from still has that id.
    if (!product || from.id !== state.from?.id) return
    // Lines are keyed, changed and removed by productId, so a product may have only one.
    if (state.has(product.id)) return snack('Ye line pehle se hai.')
    const { id: productId, size, currentStock: available = 0 } = product
    state.add({ productId, productName: product.displayName || product.name, size, available })
  }
  const edit = async (line: StockTransferLine) => {
    const quantity = await askQuantity(line)
    // 0 removes the line, another number replaces its quantity, and undefined leaves the line as
    // it was.
    if (quantity === 0) state.remove(line.productId)
    else if (quantity) state.setQuantity(line.productId, quantity)
  }
  const send = async () => {
    const sent = await state.send()
    if (!sent) return
    // Here `to` is the receiver from the render that made this handler, so its name doesn't depend
    // on what the state holds after sending.
    const name = [sent.transferRef || sent.id, to?.name].filter(Boolean).join(' · ')
    snack(`Request gayi — ${name} ke confirm hone tak stock aapke naam pe.`, { tone: 'success', ms: 5000 })
    await onSent()
  }
  // A single line at 0 holds back the whole request. For no lines at all every() is true, so that
  // case rests on isReady.
  const canSend = state.isReady && lines.every(({ quantity }) => quantity >= 1)
  return (
    <>
      <SureFields of={entry}>
        <BvCard pad={0}>
          <div className={styles.route}>
            <div className={styles.shop}>
              <small>FROM</small>
              {from?.name || '—'}
            </div>
            <span aria-hidden="true">→</span>
            <Tap className={styles.shop} data-open={to ? undefined : ''} testId="transfer-to" onTap={pickTo}>
              <small>TO</small>
              {to?.name ?? 'Chunein ›'}
            </Tap>
          </div>
        </BvCard>
        {lines.map((line) => (
          <Line key={line.productId} line={line} onTap={() => edit(line)} />
        ))}
        <BvCard pad={0}>
          <Tap className={styles.add} style={{ width: '100%' }} testId="transfer-add" onTap={addLine}>
            + Add line
          </Tap>
        </BvCard>
      </SureFields>
      <SureButton
        look="bv"
        of={entry.saving}
        label="Request bhejein"
        failed="Request nahi gayi"
        testId="transfer-send"
        errorTestId="transfer-send-error"
        onSave={canSend ? send : undefined}
      />
      <BvHint text={to ? `${to.name} ke confirm karne tak stock aapke naam pe rahega` : 'Pehle TO dukaan chunein'} />
    </>
  )
})

const FEW = 9

function Line({ line, onTap }: { line: StockTransferLine; onTap: () => unknown }) {
  const { productId, productName, size, available, quantity } = line
  // Never shown below 0. With 12 available and 4 going, 8 stay, which is within FEW and marks the
  // line as low; with 20 available 16 stay, and the attribute is left off.
  const left = Math.max(0, available - quantity)
  return (
    <BvCard testId={`transfer-line-${productId}`} onTap={onTap}>
      <span className={styles.line}>
        <BvBrandName {...brandAndSize(productName, size)} fontSize={14} />
        <b>{quantity}</b>
        <small className={styles.soft} data-low={left <= FEW || undefined}>
          {available} in stock · {left} bachega
        </small>
      </span>
    </BvCard>
  )
}

interface WaitingProps {
  all: readonly StockTransfer[]
  shopId: string
  onDecided: () => unknown
}

function Waiting({ all, shopId, onDecided }: WaitingProps) {
  // Split by the end at which this shop stands. A transfer that names it at neither end is not
  // shown.
  const incoming = all.filter(({ toShopId }) => toShopId === shopId)
  const outgoing = all.filter(({ fromShopId }) => fromShopId === shopId)
  return (
    <StillRows ids={[...incoming, ...outgoing].map(({ id }) => id)}>
      {incoming.length === 0 && <BvNote kind="soft" text="Abhi koi aane wala transfer nahi." />}
      {incoming.map((one) => (
        <IncomingTransfer key={one.id} transfer={one} onDecided={onDecided} />
      ))}
      {outgoing.length > 0 && <BvSection caption="Bheje hue, confirm baaki" />}
      {outgoing.map((one) => (
        <OutgoingTransfer key={one.id} transfer={one} onDecided={onDecided} />
      ))}
    </StillRows>
  )
}
