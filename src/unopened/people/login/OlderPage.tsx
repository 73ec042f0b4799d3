import type { ReactNode } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { BackButton } from '#kit/layout/TopBar.tsx'
import shared from '#kit/theme/shared.module.css'
import { ResponsiveContainer } from '#unopened/kit/layout/ResponsiveContainer.tsx'
import styles from './login.module.css'

interface Props {
  /** Missing while something runs that must not be left. */
  onBack: (() => void) | undefined
  testId: string
  children: ReactNode
}

/** A page of the older sign-in: a way back, and a column of fields. */
export const OlderPage = ({ onBack, testId, children }: Props) => (
  <Page
    top={<div className={styles.top}>{onBack && <BackButton onBack={onBack} testId={`${testId}-back`} />}</div>}
    testId={testId}
  >
    <ResponsiveContainer padding="0 24px 24px">
      <div className={shared.stack16}>{children}</div>
    </ResponsiveContainer>
  </Page>
)
