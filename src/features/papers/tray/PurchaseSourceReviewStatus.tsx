/*
 * Draws a single line of text for a chat message whose metadata holds a paper review.
 */
import { observer } from 'mobx-react-lite'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './PurchaseSourceReviewStatus.module.css'

/** Under a purchase paper that the desk still has to look at. */
export default observer(function PurchaseSourceReviewStatus({ message }: { message: ChatMessage }) {
  const { configText } = useApp().get(Bhasha)
  const { id, groupId, attachments, metadata } = message
  // The cast checks nothing at run time: without `paper_review` this line throws, so draw the
  // component only for messages that have it.
  const { hold_id: holdId } = metadata.paper_review as { hold_id: string }
  return (
    <p
      className={styles.strip}
      data-testid={`purchase-source-review:${groupId}:${id}:${attachments[0]?.mediaId}:${holdId}`}
    >
      {configText('tray.purchase_source_review_pending')}
    </p>
  )
})
