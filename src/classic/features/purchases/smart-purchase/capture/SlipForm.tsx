/*
 * Shows the upload step of a purchase: one section for the bill and one for the gate pass, each
 * either an empty invitation or its page tiles with a tile for more. A tap on adding first asks
 * for the source and then hands paper and source to the capture object, which puts the pages into
 * the state. As the component observes that state, new pages and counts appear by themselves.
 * Unfinished bills are offered only while neither paper has a page.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { AddPhotoTile, NoPhotosYet } from '#classic/kit/photos/AddPhotos.tsx'
import { PhotoTile } from '#classic/kit/photos/PhotoTile.tsx'
import { MOST_BILL_PAGES } from '#data/stock/smart-purchase/ParchaFile.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { CameraIcon, DocumentIcon, GalleryIcon } from '#kit/icons.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { choose } from '#kit/stack/choose.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { openSourceViewer } from '../openSourceViewer.ts'
import type { Paper, PurchaseEntryState } from '../PurchaseEntryState.ts'
import styles from './capture.module.css'
import { SlipCapture } from './SlipCapture.ts'
import { UnfinishedBills } from './UnfinishedBills.tsx'
import { usePurchaseWords } from './usePurchaseWords.ts'

/** The pages of a bill and of its gate pass, before they are read. */
export const SlipForm = observer(function SlipForm({ state }: { state: PurchaseEntryState }) {
  const app = useApp()
  const { configText } = app.get(Bhasha)
  const words = usePurchaseWords(state)
  // Made once per mounted form. A new one on each render would forget which paper is busy, its
  // queue and the hashes.
  const [capture] = useState(() => new SlipCapture(app, state))
  const { bills, gatePasses } = state
  const add = async (paper: Paper) => {
    // Closing the sheet without a choice gives nothing, and then no page is added.
    const from = await askForSource(app.get(Bhasha), paper)
    if (from) await capture.add(paper, from)
  }
  // The viewer counts through both papers, bills first: with 2 bill pages, the second gate pass
  // page has index 1 here and opens as 1 + 2 = 3. The tile's key is the file path, so removing one
  // page doesn't make the others trade places.
  const pages = (paper: Paper) =>
    state.pagesOf(paper).map((page, at) => (
      <PhotoTile
        key={page.path}
        photo={page.file}
        number={at + 1}
        testId={`purchase-${paper}-${at}`}
        removeTestId={`purchase-${paper}-remove-${at}`}
        onView={() => openSourceViewer(state, paper === 'bill' ? at : bills.length + at)}
        onRemove={() => {
          if (paper === 'bill') app.platform.haptics.light()
          // Builds a new list from the pages present at the time of the tap and leaves the old
          // list untouched. Pages after the removed one move up, and with them their shown
          // numbers.
          state.setPages(paper, state.pagesOf(paper).toSpliced(at, 1))
        }}
      />
    ))
  // Gives false once the paper has as many pages as allowed, and React renders nothing for that.
  // Each paper is counted for itself, so a full bill doesn't stop the gate pass.
  const more = (paper: Paper) =>
    state.pagesOf(paper).length < MOST_BILL_PAGES && (
      <li>
        <AddPhotoTile
          label={configText('purchase.add')}
          busy={capture.busy.has(paper)}
          testId={`purchase-add-${paper}`}
          onTap={() => add(paper)}
        />
      </li>
    )
  // Each section uses the same test id for its empty invitation and for the later tile, so a test
  // finds the way to add pages in either case.
  return (
    <div className={styles.form}>
      <p className={styles.band}>{[words.category, configText('purchase.short'), words.date].join(' · ')}</p>
      {state.pageCount === 0 && <UnfinishedBills state={state} />}
      <section className={styles.section}>
        <header className={styles.head}>
          <h2>{configText('purchase.invoice')}</h2>
          <span data-testid="purchase-bill-count">{`${bills.length}/${MOST_BILL_PAGES}`}</span>
        </header>
        {bills.length === 0 ? (
          <NoPhotosYet
            title={configText('purchase.upload_invoice')}
            text={configText('purchase.upload_hint')}
            hint={configText('purchase.image_limit', { n: MOST_BILL_PAGES })}
            busy={capture.busy.has('bill')}
            testId="purchase-add-bill"
            onTap={() => add('bill')}
          />
        ) : (
          <>
            <p className={shared.soft13}>
              {configText('purchase.images_attached', { count: bills.length, limit: MOST_BILL_PAGES })}
            </p>
            <ul className={styles.pages}>
              {pages('bill')}
              {more('bill')}
            </ul>
          </>
        )}
      </section>
      <section className={styles.section}>
        <header className={styles.head}>
          <h2>{configText('purchase.gate_pass')}</h2>
          <Tag label={configText('purchase.required')} tone="bad" />
          <span data-testid="purchase-gatePass-count">{`${gatePasses.length}/${MOST_BILL_PAGES}`}</span>
        </header>
        {gatePasses.length === 0 ? (
          <NoPhotosYet
            title={configText('purchase.add_gate_pass')}
            text={configText('purchase.gate_pass_hint')}
            busy={capture.busy.has('gatePass')}
            testId="purchase-add-gatePass"
            onTap={() => add('gatePass')}
          />
        ) : (
          <ul className={styles.strip}>
            {pages('gatePass')}
            {more('gatePass')}
          </ul>
        )}
      </section>
    </div>
  )
})

/**
 * Asks where the pages come from. The same three sources are offered for both papers; only the
 * title and the icon colour differ.
 */
function askForSource(bhasha: Bhasha, paper: Paper) {
  const { configText } = bhasha
  const { camera, gallery } = bhasha.of(photoTexts)
  const look = { width: 24, height: 24, style: { color: paper === 'bill' ? 'var(--indigo)' : 'var(--green-deep)' } }
  // The constant assertion keeps the values as literal types, so the answer fits the source that
  // the capture object expects instead of being any string.
  return choose({
    as: 'sheet',
    title: configText(paper === 'bill' ? 'purchase.add_invoice' : 'purchase.add_gate_pass'),
    options: [
      {
        value: 'camera',
        label: camera,
        sub: configText('purchase.camera_hint'),
        icon: <CameraIcon {...look} />,
        testId: 'purchase-camera',
      },
      {
        value: 'gallery',
        label: gallery,
        sub: configText('purchase.gallery_hint'),
        icon: <GalleryIcon {...look} />,
        testId: 'purchase-gallery',
      },
      {
        value: 'document',
        label: configText('purchase.document'),
        sub: configText('purchase.document_hint'),
        icon: <DocumentIcon {...look} />,
        testId: 'purchase-document',
      },
    ] as const,
  })
}
