import { type ReactNode, useContext } from 'react'
import { createPortal } from 'react-dom'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Tap } from '../controls/Tap.tsx'
import { CloseIcon } from '../icons.ts'
import { SheetContext } from '../stack/SheetContext.ts'
import styles from './SheetHead.module.css'

interface Props {
  title: ReactNode
  titleTestId?: string
  /** Beside the title, such as a tag. */
  beside?: ReactNode
  /** In place of simply closing the sheet. */
  onClose?: (() => void) | undefined
  busy?: boolean
  /** Stays under the title, such as a search field. */
  children?: ReactNode
}

/** Every sheet's title with the button that closes it. It stays while the rest scrolls, wherever it is written. */
export function SheetHead({ title, titleTestId, beside, onClose, busy, children }: Props) {
  const sheet = useContext(SheetContext)
  const close = onClose ?? sheet?.close
  const { close: label } = useTexts(commonTexts)
  const head = (
    <header className={styles.head}>
      <h2 className={styles.title} data-testid={titleTestId}>
        {title}
      </h2>
      {beside}
      {close && (
        <Tap className={styles.close} aria-label={label} onTap={busy ? undefined : () => close()}>
          <CloseIcon width={22} />
        </Tap>
      )}
      {children && <div className={styles.below}>{children}</div>}
    </header>
  )
  return sheet ? createPortal(head, sheet.place) : head
}
