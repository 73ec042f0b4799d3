/*
 * Lists the pending requests to change a product's name or MRP, each as a card to approve or
 * reject. A request with a proposedName is shown as a change of name, any other as one of price.
 * Before an approval the card fetches the product anew and asks the user if its value has moved to
 * something else since the request. A decision takes the card out of the list; backing out of that
 * question loads the list again instead.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { ApproveOrReject } from '#classic/kit/forms/ApproveOrReject.tsx'
import { useRejectReason } from '#classic/kit/forms/useRejectReason.ts'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import type { Product } from '#data/stock/products/Product.ts'
import {
  changedProducts,
  getPendingChanges,
  isUntouched,
  type ProductChangeRequest,
  productChangeDecision,
} from '#data/stock/products/ProductChangeRequest.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { ForwardIcon, RefreshIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { askAboutChange } from './askAboutChange.ts'
import styles from './stockChanges.module.css'
import { stockChangeTexts } from './texts/index.ts'

export default observer(function ProductChangeApproval({ close }: ScreenProps<object>) {
  const t = useTexts(stockChangeTexts)
  const common = useTexts(commonTexts)
  const requests = useLoad((app) => new Load(app, () => getPendingChanges(app)), [])
  // Takes the decided card out without waiting for a new list. The length is read after the
  // change, so deciding the last card finds the list empty here.
  const remove = (decided: string) => {
    requests.change((now) => now.filter(({ id }) => id !== decided))
    // The server lists so many at once: after the last of these, others may still wait.
    if (requests.value?.length === 0) void requests.load()
  }
  const refresh = (
    <IconButton
      label={common.refresh}
      icon={<RefreshIcon width={24} />}
      testId="product-changes-refresh"
      onTap={requests.load}
    />
  )
  return (
    <Page pad="12px 16px 24px" title={t.priceRequests} onBack={close} actions={refresh} onRefresh={requests.load}>
      <LoadView of={requests} empty={t.noPriceRequests} failed={t.notLoaded} saysWhy retry={common.retry}>
        {(all) => (
          <div className={shared.stack12}>
            <StillRows ids={all.map(({ id }) => id)}>
              {all.map((request) => (
                <ChangeCard
                  key={request.id}
                  request={request}
                  onDecided={() => remove(request.id)}
                  onLeft={requests.load}
                />
              ))}
            </StillRows>
          </div>
        )}
      </LoadView>
    </Page>
  )
})

/**
 * An unset price reads as a dash, so two unset prices also compare as equal.
 */
const mrpText = (mrp: number | undefined): string => (mrp === undefined ? '-' : formatExactRupees(mrp))

/**
 * What the product has now in the field the request is about. The result is display text that
 * mayApprove compares with proposalOf, so both must format a price alike.
 */
const valueNow = ({ proposedName }: ProductChangeRequest, { name, mrp }: Product) =>
  proposedName ? name : mrpText(mrp)
const proposalOf = ({ proposedName, proposedMrp }: ProductChangeRequest) => proposedName ?? mrpText(proposedMrp)
/**
 * The old value as the request itself recorded it, where valueNow reads the product.
 */
const askedUpon = ({ proposedName, productName, currentMrp }: ProductChangeRequest) =>
  proposedName ? productName : mrpText(currentMrp)

/** The button that stands out leaves it waiting: an old request would undo a newer price. */
const askToChange = (app: App, request: ProductChangeRequest, now: Product) => {
  const t = app.get(Bhasha).of(stockChangeTexts)
  const wanted = proposalOf(request)
  return askAboutChange(app, {
    title: request.proposedName ? t.nameChanged : t.priceChanged,
    text: t.changedSince(request.productName, askedUpon(request), valueNow(request, now), wanted),
    all: t.makeIt(wanted),
  })
}

interface Props {
  /** With its product as it is by now, where that is known. */
  request: ProductChangeRequest & { readonly now: Product | undefined }
  onDecided: () => void
  /** The request still waits, and its card may be old. */
  onLeft: () => unknown
}

function ChangeCard({ request, onDecided, onLeft }: Props) {
  const t = useTexts(stockChangeTexts)
  const older = useTexts(olderTexts)
  // The product in now was loaded with the list and serves the card's text; mayApprove does not
  // rely on it but fetches again.
  const { id, productId, productName, size, proposedName, requestedByName, createdAt, now } = request
  const dates = useDates()
  const app = useApp()
  // Gives true to go on, a falsy value when the user backs out, and undefined when changedProducts
  // gives nothing. Asked to go from 100 to 120, a product already at 120 needs no question, while
  // one at 130 does. A request without a product id has nothing to compare.
  const mayApprove = async () => {
    if (!productId) return true
    const products = await changedProducts(app, [request])
    const product = products?.get(productId)
    // The new price of a product that is gone is refused by the server.
    const isAsAsked = !product || isUntouched(request, product) || valueNow(request, product) === proposalOf(request)
    // Also reached when products is undefined, since product is then missing too; the && turns
    // that into undefined rather than a yes.
    if (isAsAsked) return products && true
    const isMeant = await askToChange(app, request, product)
    if (!isMeant) void onLeft()
    return isMeant
  }
  // Made once per card, so it keeps the mayApprove of the first render, and with it that render's
  // request.
  const [decision] = useState(() => productChangeDecision(app, id, mayApprove))
  const askWhy = useRejectReason({
    title: proposedName ? t.rejectName : t.rejectMrp,
    label: t.whyReject,
    testId: 'product-change',
  })
  // The message follows what the decision returns, not the button that was tapped. Without a
  // result the card stays in the list.
  const decide = async (end: 'approved' | 'rejected', reason?: string) => {
    const decided = await decision.decide(end, reason)
    if (!decided) return
    SnackbarHelper.showSuccess(decided === 'rejected' ? t.requestRejected : proposedName ? t.nameUpdated : t.mrpUpdated)
    onDecided()
  }
  // Without a reason nothing is sent, and the request goes on waiting.
  const reject = async () => {
    const reason = await askWhy()
    if (reason) await decide('rejected', reason)
  }
  return (
    <Card testId={`product-change-${id}`}>
      <div className={styles.card}>
        <div className={styles.head}>
          <h2>{productName || older.product}</h2>
          {size && <span className={styles.soft}>{sizeLabel(size)}</span>}
        </div>
        <p className={styles.price}>
          {proposedName ? t.name : t.mrp} <s>{now ? valueNow(request, now) : askedUpon(request)}</s>
          <ForwardIcon width={18} />
          <b>{proposalOf(request)}</b>
        </p>
        {now && !isUntouched(request, now) && <p className={styles.changed}>{t.wasThen(askedUpon(request))}</p>}
        <p className={styles.soft}>
          {[t.requestedBy(requestedByName || t.staff), createdAt && dates.date(createdAt, 'MMM d, h:mm a')]
            .filter(Boolean)
            .join(' · ')}
        </p>
        <ApproveOrReject
          of={decision.saving}
          testId={`product-change-${id}`}
          onApprove={() => decide('approved')}
          onReject={reject}
        />
      </div>
    </Card>
  )
}
