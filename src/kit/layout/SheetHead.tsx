import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Tap } from '../controls/Tap.tsx'
import { CloseIcon } from '../icons.ts'
import styles from './SheetHead.module.css'

interface Props {
  title: string
  /** While it is missing, the sheet can't be closed. */
  onClose: (() => void) | undefined
}

/** A sheet's title with the button that closes it. */
export const SheetHead = ({ title, onClose }: Props) => (
  <header className={styles.head}>
    <h2 className={styles.title}>{title}</h2>
    <Tap className={styles.close} aria-label={useTexts(commonTexts).close} onTap={onClose}>
      <CloseIcon width={22} height={22} />
    </Tap>
  </header>
)
