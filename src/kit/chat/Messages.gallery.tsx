/*
 * Draws chat bubbles from made-up messages, so that their looks can be judged without a server or
 * a chat. `message` builds each one through the same reader that the app's data uses, and
 * `waiting` builds on it for those that have not gone. The component lays them out on the chat's
 * backdrop, then answers with long quotes, and last a sale's detail. Taps on the retry, remove and
 * card buttons end in a snack that says what was tapped.
 */
import { JsonFields } from '#core/json/JsonFields.ts'
import { type ChatMessage, readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { ReceiptIcon } from '#kit/icons.ts'
import { SaleDetail } from '#kit/sales/SaleDetail.tsx'
import { snack } from '#kit/stack/snack.ts'
import { BubbleQuote } from './bubble/BubbleQuote.tsx'
import { CardButton, CardButtons } from './bubble/CardButtons.tsx'
import { V2Bubble } from './bubble/V2Bubble.tsx'
import { SaleChatBackdrop } from './cards/SaleChatBackdrop.tsx'

/**
 * Both the sender of the own messages and the reader given to the bubbles. The two have to agree,
 * or an own message that has been sent would be drawn as somebody else's.
 */
const ME = 'me'

/**
 * Later spreads win: `fields` replaces the raw defaults before they are read, and `own` replaces
 * what has been read, for state such as `sendState` that is set here on the finished message.
 * Without either, the message has `seq` 1 and comes from another person.
 */
const message = (id: string, fields: object, own: Partial<ChatMessage> = {}): ChatMessage => ({
  ...readChatMessage(
    new JsonFields({ id, client_msg_id: id, seq: 1, sender_name: 'Suresh Yadav', sender_id: 'other', ...fields }),
  ),
  ...own,
})
/**
 * With `seq` 0 and a state other than "sent", `isMine` holds by its first condition. The state is
 * "failed" unless `own` says otherwise, as "queued" does. A `lastError` that `FailureRow` has no
 * words for, such as "forbidden", shows its general text.
 */
const waiting = (id: string, own: Partial<ChatMessage>) =>
  message(id, { body: 'Aaj ki sale', seq: 0, sender_id: ME }, { sendState: 'failed', ...own })

const file = { kind: 'file', url: '/api/chat/media/none', name: 'दैनिक बिक्री.pdf', size: 48_200, pages: 3 }
const messages: readonly ChatMessage[] = [
  message('text', { body: 'Bluekite 650 ka stock kitna bacha hai?' }),
  message('own', { body: '14 पेटी', sender_id: ME }),
  message('file', { body: 'Is hafte ka bill', attachments: [file] }),
  waiting('queued', { sendState: 'queued' }),
  waiting('refused', { lastError: 'forbidden' }),
  waiting('too-large', { lastError: 'chat_photo_badi_hai' }),
  waiting('pdf', { lastError: 'chat_pdf_sharing_disabled' }),
  waiting('paper', { lastError: 'paper_review_delivery_failed' }),
  message('notice', {
    kind: 'system',
    sender_id: null,
    body: 'Sale darj ho gayi',
    message_key: 'sale_posted',
    params: { date: '2026-03-05', items: 64, bottles: 214, amount: 41_250.5 },
  }),
  message('sorting', {
    kind: 'system',
    sender_id: null,
    body: 'Yeh photo sale sheet nahi hai',
    message_key: 'photo_not_sale_sheet',
    params: { media_id: 'photo' },
    metadata: { actions: ['register', 'bill', 'ignore'] },
  }),
]

/** Longer than what a quote shows, in letters that reach far above and below their lines. */
const quoted: readonly ChatMessage[] = [
  'कल की बिक्री का पर्चा अभी तक नहीं मिला है, कृपया आज शाम तक सभी पन्नों की साफ़ फ़ोटो ग्रुप में भेज दीजिए, फिर हिसाब मिला लेंगे।',
  'ನಿನ್ನೆಯ ಮಾರಾಟದ ಪಟ್ಟಿ ಇನ್ನೂ ಬಂದಿಲ್ಲ, ದಯವಿಟ್ಟು ಇಂದು ಸಂಜೆಯೊಳಗೆ ಎಲ್ಲ ಪುಟಗಳ ಸ್ಪಷ್ಟ ಫೋಟೋ ಗುಂಪಿಗೆ ಕಳುಹಿಸಿ, ಆಮೇಲೆ ಲೆಕ್ಕ ನೋಡೋಣ.',
].map((body, at) => message(`quoted-${at}`, { body }))

/**
 * Given to the message "sorting" alone, by its id.
 */
const buttons = (
  <CardButtons>
    <CardButton Icon={ReceiptIcon} label="It is a bill" testId="bill" onTap={() => snack('Bill')} />
    <CardButton kind="quiet" label="Leave it" testId="ignore" onTap={() => snack('Left')} />
  </CardButtons>
)

/**
 * The figures agree with each other: 12 at 150 make 1800.
 */
const item = { product_name: 'Mayurgarh 180', quantity: 12, unit_price: 150, total_amount: 1800 }
/**
 * Read from raw fields like the messages, so the detail below gets a record of the shape that the
 * reader makes.
 */
const record = readDailySalesRecord(
  new JsonFields({ id: 'sale', record_date: '2026-03-05', status: 'approved', items: [item] }),
)

/** Messages in every state, without a group. */
export default function Messages() {
  return (
    <main data-look="v2" style={{ containerType: 'inline-size' }}>
      <SaleChatBackdrop>
        <div style={{ padding: 12 }}>
          {messages.map((one) => (
            <V2Bubble
              key={one.id}
              message={one}
              myUserId={ME}
              onRetry={({ clientMsgId }) => snack(`Again: ${clientMsgId}`)}
              onRemove={({ clientMsgId }) => snack(`Removed: ${clientMsgId}`)}
              {...(one.id === 'sorting' && { pieces: { buttons } })}
            />
          ))}
          {quoted.map((one) => {
            // The id is built on the quoted message's, which keeps the answers apart in the test
            // ids of bubble and quote. Both messages come from the other sender, so the quote
            // shows a name and not the word for the reader.
            const answer = message(`answer-${one.id}`, { body: 'OK' })
            return (
              <V2Bubble
                key={one.id}
                message={answer}
                myUserId={ME}
                quote={<BubbleQuote quoted={one} message={answer} myUserId={ME} />}
              />
            )
          })}
        </div>
      </SaleChatBackdrop>
      <SaleDetail line={{ record, item: record.items[0]! }} />
    </main>
  )
}
