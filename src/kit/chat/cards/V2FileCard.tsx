/*
 * Shows a file with its name, pages and size, and offers to open, download or print it. One list
 * of actions feeds both forms: the full card lays them out as buttons, the compact one puts them
 * in a sheet behind a menu button. A tap on the card's surface runs the same open as the first
 * action. Downloading and printing go through shareMediaFile and printMediaFile.
 */
import { observer } from 'mobx-react-lite'
import { isPdf } from '#core/files/isPdf.ts'
import { attachedFileName, fileSizeText, shortFileName } from '#data/chat/chat/attachedFile.ts'
import type { ChatAttachment } from '#data/chat/chat/ChatAttachment.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { DocumentIcon, MoreIcon } from '#kit/icons.ts'
import { V2PdfThumb } from '#kit/photos/V2PdfThumb.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { printMediaFile, shareMediaFile } from './shareMediaFile.ts'
import styles from './V2FileCard.module.css'

interface V2FileCardProps {
  attachment: ChatAttachment
  /** In place of the file's own. */
  name?: string
  subtitle?: string
  /** In place of its pages and size in the reader's language. */
  about?: string
  /** For the names of its controls; the file's own id unless given. */
  keyId?: string
  /** Unless given, the phone opens the file. */
  onOpen?: () => unknown
  compact?: boolean
}

/** A file, in practice a PDF: what it is, and what can be done with it. */
export const V2FileCard = observer(function V2FileCard({ attachment, compact, ...props }: V2FileCardProps) {
  const app = useApp()
  const common = useTexts(commonTexts)
  const t = useTexts(chatTexts)
  const { configText } = app.get(Bhasha)
  const { pages, size, thumbUrl, mediaId, url } = attachment
  // A file made by papersOf from an address has an empty mediaId, so its url takes over.
  const id = props.keyId || mediaId || url
  // A name of nothing but spaces counts as none. The whole name stays in the title, as the card
  // shows a shortened one.
  const whole = props.name?.trim() || attachedFileName(attachment)
  const download = () => shareMediaFile(app, attachment)
  // Without onOpen, opening and downloading are the same act.
  const open = props.onOpen ?? download
  const pageCount = pages === 1 ? configText('pdf.pages_one') : configText('pdf.pages_many', { n: pages })
  // Zero means unknown here, and that part is dropped: 3 pages with size 0 give the page count
  // alone, with no dot. If both are zero the text is empty and its line isn't drawn. An empty
  // about given by the caller also hides the line, since ?? replaces just null and undefined.
  const about = props.about ?? [pages > 0 && pageCount, size > 0 && fileSizeText(size)].filter(Boolean).join(' · ')
  // Open must stay first: the menu skips the first entry by its place.
  const actions = [
    { value: 'kholo', label: common.open, act: open },
    { value: 'download', label: t.download, act: download },
    ...(isPdf(attachment) ? [{ value: 'print', label: t.print, act: () => printMediaFile(app, attachment) }] : []),
  ]
  const menu = async () => {
    // Opening is left out of the sheet because the card's surface already does it. The test ids
    // match those of the full card's buttons.
    const options = actions.slice(1).map(({ value, label }) => ({ value, label, testId: `v2-file-${value}-${id}` }))
    const chosen = await choose({ as: 'sheet', title: shortFileName(whole), options })
    // If the sheet closes without a choice, no action matches and nothing runs.
    await actions.find(({ value }) => value === chosen)?.act()
  }
  return (
    <div className={styles.card} data-compact={compact || undefined} data-testid={`v2-file-card-${id}`}>
      <Tap className={styles.surface} testId={`v2-file-open-surface-${id}`} onTap={open}>
        {thumbUrl && (
          <span className={styles.thumb} data-testid={`v2-file-thumb-${id}`}>
            <V2PdfThumb url={thumbUrl} />
          </span>
        )}
        <span className={styles.row}>
          <span className={styles.icon}>
            <DocumentIcon width={24} />
          </span>
          <span className={styles.words}>
            <span className={styles.name} title={whole} data-lines="4">
              {shortFileName(whole)}
            </span>
            {about && <span data-testid={`v2-file-jaankari-${id}`}>{about}</span>}
            {props.subtitle && <span>{props.subtitle}</span>}
          </span>
        </span>
      </Tap>
      {compact ? (
        <Tap className={styles.menu} aria-label={t.fileActions} testId={`v2-file-actions-${id}`} onTap={menu}>
          <MoreIcon width={22} />
        </Tap>
      ) : (
        <div className={styles.buttons}>
          {actions.map(({ value, label, act }) => (
            <Tap key={value} testId={`v2-file-${value}-${id}`} onTap={act}>
              {label}
            </Tap>
          ))}
        </div>
      )}
    </div>
  )
})
