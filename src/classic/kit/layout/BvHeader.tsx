import type { ReactNode } from 'react'
import { BvPill } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { BackArrowIcon } from '#kit/icons.ts'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './BvHeader.module.css'

interface BvHeaderProps {
  title: string
  subtitle?: string
  /** Read aloud for the button, in place of "Back" in the reader's language. */
  back?: string
  onBack?: () => void
  pill?: string
  pillAmber?: boolean
  /** At the end, such as an avatar. */
  trail?: ReactNode
  /** For a closed day. */
  muted?: boolean
  /** A `BvHeaderStat`. */
  stat?: ReactNode
  backTestId?: string
  testId?: string
}

/** The teal bar of the chat-first screens. */
export function BvHeader({
  title,
  subtitle,
  back,
  onBack,
  pill,
  pillAmber,
  trail,
  muted,
  stat,
  ...ids
}: BvHeaderProps) {
  const common = useTexts(commonTexts)
  return (
    <header className={styles.header} data-look="bv" data-muted={muted || undefined} data-testid={ids.testId}>
      <div className={styles.row}>
        {onBack && (
          <Tap className={styles.back} aria-label={back ?? common.back} testId={ids.backTestId} onTap={onBack}>
            <BackArrowIcon width={20} />
          </Tap>
        )}
        <div className={shared.rest}>
          <h1 className={styles.title}>{title}</h1>
          {subtitle && <p className={styles.subtitle}>{subtitle}</p>}
        </div>
        {pill && <BvPill text={pill} amber={pillAmber} />}
        {trail}
      </div>
      {stat}
    </header>
  )
}

interface BvHeaderStatProps {
  label: string
  value: string
  /** At the lower right. */
  note?: string
  /** Under the value. */
  line?: string
  size?: number
  /** Stands in place of the big value. */
  instead?: string
}

/** The big figure under a `BvHeader`. */
export const BvHeaderStat = ({ label, value, note, line, size = 30, instead }: BvHeaderStatProps) => (
  <div className={styles.stat}>
    <div>
      <p className={styles.small}>{label}</p>
      {instead ? (
        <p className={styles.instead}>{instead}</p>
      ) : (
        <p className={styles.value} style={{ fontSize: size }}>
          {value}
        </p>
      )}
      {line && <p className={styles.small}>{line}</p>}
    </div>
    {note && <p className={styles.small}>{note}</p>}
  </div>
)
