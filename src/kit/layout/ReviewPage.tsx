import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import type { Work } from '#core/drafts/Work.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { useApp } from '#l10n/useApp.ts'
import { Page } from './Page.tsx'
import { PageFoot } from './PageFoot.tsx'
import styles from './ReviewPage.module.css'
import { V2Header } from './TopBar.tsx'

interface ReviewPageProps {
  title: string
  /** Named under the title: whoever has several closes no day of the wrong one. */
  shopId?: string
  onBack: () => void
  /** The buttons by which somebody decides: beside a picture they would lie below the screen. */
  foot?: ReactNode
  work?: Work | undefined
  children: ReactNode
}

/** Shows what the server has understood, to be confirmed step by step. It ends with the session. */
export const ReviewPage = observer(function ReviewPage({
  title,
  shopId = '',
  onBack,
  foot,
  work,
  children,
}: ReviewPageProps) {
  const shop = useApp().get(ShopSelectionProvider).dukaanein.get(shopId)
  return (
    <Page
      work={work}
      look="v2"
      pad="12px 16px 24px"
      top={<V2Header title={title} subtitle={shop} onBack={onBack} />}
      bottom={foot && <PageFoot>{foot}</PageFoot>}
    >
      <div className={styles.steps}>{children}</div>
    </Page>
  )
})

interface ReviewStatusProps {
  text: string
  /** A step runs. */
  busy?: boolean
  tone?: 'good' | 'bad' | undefined
  testId?: string
}

/** Where the review stands, in one line. */
export const ReviewStatus = ({ text, busy, tone, testId }: ReviewStatusProps) => (
  <div className={styles.status} data-tone={tone} data-busy={busy || undefined} role="status" aria-busy={busy}>
    <p data-testid={testId}>{text}</p>
  </div>
)
