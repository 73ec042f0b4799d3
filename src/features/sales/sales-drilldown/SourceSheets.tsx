/*
 * Lists the photographed pages behind some sale lines, one row for each sheet that has photos. The
 * lines come in as the screen's input and are grouped by their source, and a tap on a row hands
 * that source's photos to the photo viewer of the chat. The viewer knows only chat attachments, so
 * openPages dresses each photo as one.
 */
import { useState } from 'react'
import { JsonFields } from '#core/json/JsonFields.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { readChatAttachment } from '#data/chat/chat/ChatAttachment.ts'
import { groupLinesBySource, type V2SaleSource } from '#data/sales/sales/saleSources.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { chatPhotoViewer } from '#features/papers/photo-viewer/screens.ts'
import { GalleryIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import styles from './drilldown.module.css'
import type { SourcesInput } from './screens.ts'
import { drilldownTexts } from './texts/index.ts'

export default function SourceSheets({ lines }: ScreenProps<SourcesInput>) {
  const t = useTexts(salesTexts)
  const own = useTexts(drilldownTexts)
  const common = useTexts(workTexts)
  const dates = useTexts(dateTexts)
  const today = useApp().get(ServerClock).today
  // Grouped once, when the sheet opens, and kept through later renders. Sources without photos are
  // left out here, and openPages relies on it: it takes the first page as given. With none left,
  // the text above the rows says so.
  const [sources] = useState(() => groupLinesBySource(lines).filter(({ photos }) => photos.length > 0))
  return (
    <div data-look="v2">
      <SheetHead title={own.registerPages} />
      <p className={styles.about}>{sources.length > 0 ? t.imagesOfSheets : t.noImagesOfSheets}</p>
      {sources.map((source) => {
        // pagesMatched decides only the words beside the count of photos; the tap opens all photos
        // of the source in either case.
        const { record, photos, pagesMatched } = source
        return (
          <Row
            key={record.id}
            look="v2"
            chevron
            lead={<GalleryIcon width={24} />}
            title={formatDayLabel(dates, record.recordDate, today)}
            sub={common.dotPair(pagesMatched ? t.matchedPages : own.registerPages, `${photos.length}`)}
            testId={`sales-source-${record.id}`}
            onTap={() => openPages(source)}
          />
        )
      })}
    </div>
  )
}

function openPages({ record, photos }: V2SaleSource) {
  const pages = photos.map((url) => ({
    attachment: readChatAttachment(new JsonFields({ kind: 'image', url })),
    // Whose sale it is, and not who has typed it.
    senderName: record.salesmanName || record.createdByName,
    createdAt: record.createdAt,
  }))
  // The viewer starts at the first page. An empty list of photos would give it undefined there,
  // which the "!" hides from the type check.
  return open(chatPhotoViewer, { photos: () => pages, first: pages[0]! })
}
