import { observer } from 'mobx-react-lite'
import { useGroup } from './useGroup.ts'

/** The group's messages. */
export const GroupTimeline = observer(function GroupTimeline() {
  const { messages } = useGroup()
  return (
    <div style={{ overflow: 'auto' }}>
      {messages.map((message) => (
        <p key={message.clientMsgId || message.id}>{message.body}</p>
      ))}
    </div>
  )
})
