/*
 * Draws one line read from a receipt as a list item: the matched product with its percentage on
 * top, the text as it was read below, and then either three buttons or the outcome. Nothing is
 * kept here; what shows follows from the item alone, and a tap only calls back to the parent,
 * which has to hand down a changed item before the card looks different. Two colours run side by
 * side, one for the state of the line and one for the strength of its match.
 */
import type { FunctionComponent, ReactNode, SVGProps } from 'react'
import type { OCRExtractedItem } from '#data/sales/sale-entry/ocr/OcrSession.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import {
  BottleIcon,
  CancelledIcon,
  CheckCircleIcon,
  CheckIcon,
  CloseIcon,
  EditIcon,
  HelpIcon,
  LabelIcon,
  LinkIcon,
} from '#kit/icons.ts'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { confidenceTone, matchLine, statusTone } from './itemTones.ts'
import styles from './quickSale.module.css'
import { quickSaleTexts } from './texts/index.ts'

interface Props {
  item: OCRExtractedItem
  /** In the list, from 0. */
  at: number
  onConfirm: () => unknown
  onEdit: () => unknown
  onReject: () => unknown
}

/** One line of a receipt, and how sure the server is of its product. It is confirmed or rejected once. */
export function OCRItemReviewCard({ item, at, onConfirm, onEdit, onReject }: Props) {
  const t = useTexts(quickSaleTexts)
  const { brand, size } = useTexts(olderTexts)
  const { edit } = useTexts(commonTexts)
  const { brandText, sizeText, matchConfidence, isConfirmed, isRejected } = item
  // Stays the colour of the match even after a decision: a confirmed line with a confidence of 30
  // has a green card and mark, but its percentage and match text stay red.
  const confidence = styles[confidenceTone(matchConfidence)]
  const [Mark, markTone] = markOf(item)
  return (
    <li className={`${styles.item} ${styles[statusTone(item)]}`} data-testid={`receipt-item-${at}`}>
      <div className={styles.band}>
        <b className={`${styles.confidence} ${confidence}`}>{Math.trunc(matchConfidence)}%</b>
        <div className={shared.words}>
          <h3>{brandText === undefined ? t.unmatchedItem : `${brandText} ${sizeText ?? ''}`}</h3>
          <p className={`${styles.match} ${confidence}`}>{t[matchLine(item)]}</p>
        </div>
        <span className={`${styles.mark} ${markTone ? styles[markTone] : confidence}`}>
          <Mark width={16} />
        </span>
      </div>
      <div className={styles.body}>
        <div className={styles.read}>
          <small>{t.onReceipt}</small>
          <p>{item.extractedText}</p>
        </div>
        {(brandText !== undefined || sizeText !== undefined) && (
          <div className={styles.details}>
            {brandText !== undefined && <Detail icon={<LabelIcon />} label={brand} value={brandText} />}
            {sizeText !== undefined && <Detail icon={<BottleIcon />} label={size} value={sizeText} />}
          </div>
        )}
        {isConfirmed || isRejected ? (
          <p className={`${styles.end} ${isConfirmed ? styles.green : styles.red}`} role="status">
            {isConfirmed ? <CheckCircleIcon /> : <CancelledIcon />}
            {isConfirmed ? t.confirmed : t.rejected}
          </p>
        ) : (
          <div className={styles.actions}>
            <Action label={t.reject} icon={<CloseIcon />} tone="red" testId={`receipt-reject-${at}`} onTap={onReject} />
            <Action label={edit} icon={<EditIcon />} tone="blue" testId={`receipt-edit-${at}`} onTap={onEdit} />
            <Action label={t.confirm} icon={<CheckIcon />} testId={`receipt-confirm-${at}`} onTap={onConfirm} />
          </div>
        )}
      </div>
    </li>
  )
}

/**
 * Without a tone the mark takes the colour of the confidence, so the link of a matched line is
 * green, blue, amber or red along with its percentage.
 */
type Mark = readonly [icon: FunctionComponent<SVGProps<SVGSVGElement>>, tone?: 'green' | 'red' | 'amber']

/**
 * The order matters: a decision comes before the match, and a confirmation before a rejection.
 * statusTone uses the same order, so card and mark agree.
 */
function markOf({ isConfirmed, isRejected, matchedProductId }: OCRExtractedItem): Mark {
  if (isConfirmed) return [CheckIcon, 'green']
  if (isRejected) return [CloseIcon, 'red']
  return matchedProductId === undefined ? [HelpIcon, 'amber'] : [LinkIcon]
}

const Detail = ({ icon, label, value }: { icon: ReactNode; label: string; value: string }) => (
  <div className={styles.detail}>
    <span aria-hidden="true">{icon}</span>
    <p>
      <small>{label}</small>
      <b data-lines="1">{value}</b>
    </p>
  </div>
)

interface ActionProps {
  label: string
  icon: ReactNode
  /** Without one it is the main one. */
  tone?: 'red' | 'blue'
  testId: string
  onTap: () => unknown
}

/**
 * The tone picks the class of the span, and its absence also makes the button filled: confirm is
 * green and filled, reject red and outlined.
 */
const Action = ({ tone, ...button }: ActionProps) => (
  <span className={styles[tone ?? 'green']}>
    <CustomButton {...button} kind={tone ? 'outlined' : 'filled'} accent="var(--tone-ink)" radius={8} fontSize={14} />
  </span>
)
