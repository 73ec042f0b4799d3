/*
 * Shows one sale in a sheet and lets the user check, decide on or correct it. It starts from the
 * record the caller had in its list and switches to the loaded one once CheckedSheet has it.
 * Approving or sending back closes the sheet with that decision as its result, while going on to
 * edit closes it with none. The story, the photos, the rows to check, the goods and the money are
 * all drawn from the same current record.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { productIssuePopup, ReceiptTableWidget } from '#classic/features/sales/sale-review/screens.ts'
import { dailySalesEntryScreen } from '#classic/features/sales/sales-entry/screens.ts'
import { OlderSheetRows } from '#classic/features/sales/sheet-check/screens.ts'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { Section } from '#classic/kit/layout/Section.tsx'
import { saleStatusLabel } from '#classic/kit/sales/saleStatusLabel.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { kitTexts } from '#classic/kit/texts/index.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { rowCount } from '#data/sales/periods/saleGroups.ts'
import { validationOf } from '#data/sales/sale-entry/AIValidationResult.ts'
import { saleOf } from '#data/sales/sale-entry/Sale.ts'
import { olderSaleTexts } from '#data/sales/sale-entry/texts/index.ts'
import { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'
import { peeliBaaki } from '#data/sales/sale-sheets/sheetRows.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { SaleDecisions } from '#data/sales/sales/SaleDecisions.ts'
import { mayDecideOn } from '#data/sales/sales/sheetRules.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CartIcon, EditIcon, GridIcon, RefreshIcon, TableIcon, ZoomInIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import { showFullScreenImages } from '#kit/photos/FullScreenImageViewer.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { formatPaperDay } from '#l10n/dates/dayText.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ItemCards } from './ItemCards.tsx'
import { MoneyAccount } from './MoneyAccount.tsx'
import { SaleStory } from './SaleStory.tsx'
import styles from './saleDetails.module.css'
import type { SaleDecision, SaleDetailsInput } from './screens.ts'
import { saleDetailsTexts } from './texts/index.ts'

/**
 * Asks for confirmation together with a reason, and does the sending back from within the dialog.
 * The texts are passed in because this runs from a tap, where hooks can't be called. The caller
 * treats a truthy answer as sent back.
 */
const askBack = (t: TextsOf<typeof saleDetailsTexts>, id: string) =>
  askSure({
    title: t.askSendBack,
    text: t.reasonIsShown,
    reason: { label: t.reason, hint: t.reasonHint, lines: 4, needed: t.reasonNeeded },
    yes: t.sendBack,
    no: t.notNow,
    danger: true,
    // Saving happens while the dialog is still in charge, so a failure is reported there with its
    // own text instead of after the sheet has closed.
    save: (saving, reason, app) => app.get(SaleDecisions).sendBack(saving, id, reason),
    failed: t.notSentBack,
    testId: 'parcha-wapas-bhejo',
  })

/**
 * Being an observer, it draws again when observable state it reads on the sheet changes, such as
 * the record arriving. Reads moved into a child that is no observer, or into a callback, would not
 * be tracked by this component.
 */
export default observer(function SaleDetailsModal(props: ScreenProps<SaleDetailsInput, SaleDecision>) {
  const { record: listed, showActions, jhagda, close } = props
  const app = useApp()
  const t = useTexts(saleDetailsTexts)
  const statusTexts = useTexts(kitTexts)
  // The initializer runs once per mounted sheet, so what has been loaded and answered survives
  // later renders. A changed record or dispute in the props does not make a new one. The dispute
  // is handed over here, before the effect below starts loading.
  const [sheet] = useState(() => {
    const sheet = new CheckedSheet(app, listed.id)
    if (jhagda) sheet.dispute(jhagda)
    return sheet
  })
  // The void matters: an effect may return only a cleanup function or nothing, and load gives back
  // a promise.
  useEffect(() => void sheet.load.load(), [sheet])
  // The table comes first. The button in the head flips between it and the cards, and the choice
  // lasts as long as the sheet is open.
  const [isTable, showTable] = useState(true)
  // Until loading succeeds, the listed record stands in, so head, story and money are there at
  // once. It may hold fewer rows than the sale has, which is why the goods below wait for the full
  // number.
  const record = sheet.record ?? listed
  // All three must hold: the caller offered the actions, the sheet isn't over, and the sale is
  // still pending. The status is that of the current record, so a sale listed as pending but
  // loaded as approved offers no decision.
  const mayDecide = showActions && !sheet.isOver && record.status === 'pending'
  // Closes only after a confirmed answer. Backing out of the question leaves the sheet open as it
  // was.
  const sendBack = async () => {
    if (await askBack(t, record.id)) close('rejected')
  }
  const edit = async () => {
    // Rows that aren't there would be missing in the corrected sheet, too.
    if (!sheet.load.fresh) await sheet.load.load()
    // Read again after the wait, since the load may have brought nothing. The listed record is
    // deliberately not used as a substitute; the user gets a message and stays on this sheet.
    const edited = sheet.load.fresh?.record
    if (!edited) return SnackbarHelper.showError(app.get(Bhasha).of(olderSaleTexts).saleDidNotOpen)
    // This sheet goes away before the entry screen opens. It passes no decision, because starting
    // a correction neither approves nor rejects the sale.
    close()
    await open(dailySalesEntryScreen, { edited })
  }
  const isRejected = record.status === 'rejected'
  // The rows to check need the loaded record, and appear if the user may decide or peeliBaaki
  // still counts some. The goods appear only when the items match the row count: with 3 items of
  // 10 they stay hidden until the load brings the rest. Sending back is handed down only to those
  // who may decide.
  return (
    <div className={styles.details} data-testid="sale-details">
      <SheetHead
        title={
          <>
            <CartIcon width={24} />
            {t.title}
          </>
        }
        beside={
          <IconButton
            label={isTable ? t.seeCards : t.seeTable}
            icon={isTable ? <GridIcon /> : <TableIcon />}
            testId="sale-details-look"
            onTap={() => showTable(!isTable)}
          />
        }
      >
        {record.shopName && <b>{record.shopName}</b>}
        <span className={styles.line}>
          {formatPaperDay(record.recordDate)} ·
          <Tag
            tone={record.status === 'approved' ? 'good' : 'warn'}
            label={saleStatusLabel(statusTexts, record.status)}
          />
        </span>
      </SheetHead>
      <SaleStory record={record} />
      {record.imageUrls.length > 0 && <Photos photos={record.imageUrls} />}
      {!sheet.record && <LoadView of={sheet.load}>{() => null}</LoadView>}
      {sheet.record && (mayDecide || peeliBaaki(sheet.panktiyan, sheet.satrMeDekhi) > 0) && (
        <Section title={t.rowsToCheck}>
          <OlderSheetRows
            sheet={sheet}
            question={{ title: t.askApprove, text: t.stockGoesDown, yes: t.approve, no: t.notNow }}
            mayCount={mayDecideOn(app.get(AuthProvider).user?.role, record)}
            mayDecide={mayDecide}
            onSendBack={mayDecide ? sendBack : undefined}
            onApproved={() => close('approved')}
          />
        </Section>
      )}
      {record.items.length === rowCount(record) && <Products record={record} isTable={isTable} />}
      <MoneyAccount record={record} />
      <Section title={t.quickActions}>
        <CustomButton
          label={isRejected ? t.changeAndResend : t.changeSheet}
          icon={isRejected ? <RefreshIcon /> : <EditIcon />}
          {...(isRejected && { accent: 'var(--amber-deep)' })}
          testId="sale-details-edit"
          onTap={edit}
        />
      </Section>
    </div>
  )
})

/**
 * Each picture opens the full-screen viewer with the whole list, starting at the one tapped. The
 * address serves as key, so it has to be unique within the sale. Positions count from 0 in code
 * and from 1 on screen: the second of three is marked 2/3, and a single photo has no mark.
 */
function Photos({ photos }: { photos: readonly string[] }) {
  const app = useApp()
  const t = useTexts(saleDetailsTexts)
  return (
    <Section title={t.photos} count={t.images(photos.length)}>
      <div className={styles.photos}>
        {photos.map((url, at) => (
          <Tap
            key={url}
            className={styles.photo}
            aria-label={`${at + 1}/${photos.length}`}
            testId={`sale-details-photo-${at}`}
            onTap={() => showFullScreenImages(app, photos, at)}
          >
            <AuthNetworkImage url={url} width={120} height={120} fit="cover" decodeWidth={360} />
            <ZoomInIcon className={styles.zoom} width={20} />
            {photos.length > 1 && (
              <span className={styles.place}>
                {at + 1}/{photos.length}
              </span>
            )}
          </Tap>
        ))}
      </div>
    </Section>
  )
}

/**
 * Both looks show the same items and count. Only the table carries the findings of the check, and
 * tapping one opens its popup. A sale without a check result gets an empty list, so the table is
 * drawn all the same.
 */
function Products({ record, isTable }: { record: DailySalesRecord; isTable: boolean }) {
  const t = useTexts(saleDetailsTexts)
  const count = t.items(record.items.length)
  return isTable ? (
    <Section title={t.goodsList} count={count}>
      <ReceiptTableWidget
        sale={saleOf(record)}
        insights={validationOf(record)?.perItemInsights ?? []}
        onInsight={(insight) => open(productIssuePopup, { insight })}
      />
    </Section>
  ) : (
    <Section title={t.goods} count={count}>
      <ItemCards items={record.items} />
    </Section>
  )
}
