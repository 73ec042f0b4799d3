/*
 * Shows the two previews of a share with a made-up payload, and above them a form that posts files
 * and a text to /share-in as multipart data. The form sends only when the address has the phone
 * parameter; otherwise the submit is held back and the page stays.
 */
import { SharedPayload } from '#data/chat/share-in/SharedPayload.ts'
import { Incoming } from './Incoming.tsx'
import { NotComing } from './NotComing.tsx'

/**
 * Built by SharedPayload.read from JSON, not by hand, so that the previews get a real payload
 * object. The ! relies on read accepting this input.
 */
const example = SharedPayload.read(
  JSON.stringify({
    text: 'Bill of today, 24 cases',
    files: [
      { path: 'share_in/1_0_/bill.jpg', mime: 'image/jpeg' },
      { path: 'share_in/1_1_/Purchase order of the distributor.pdf', mime: 'application/pdf' },
      { path: 'share_in/1_2_/Rates.docx' },
    ],
    skipped: [{ name: 'Film.mp4', why: 'noRoom' }],
  }),
  new Date(),
)!

/** Stands in for the other app: open it as `gallery.html?phone#ShareIn` after signing in to the app. */
export default function ShareInGallery() {
  return (
    <>
      <form
        action="/share-in"
        method="post"
        encType="multipart/form-data"
        style={{ display: 'grid', gap: 12, padding: 16 }}
        onSubmit={(event) => !new URLSearchParams(location.search).has('phone') && event.preventDefault()}
      >
        <label>
          Files
          <input name="files" type="file" multiple data-testid="share-files" style={{ width: '100%', minHeight: 48 }} />
        </label>
        <label>
          A text
          <input name="text" data-testid="share-text" style={{ width: '100%', minHeight: 48 }} />
        </label>
        <button type="submit" data-testid="share-send" style={{ minHeight: 48 }}>
          Share with Brevanto
        </button>
      </form>
      <Incoming files={example.acceptedFiles} from="From another app or page" text={example.text} />
      <NotComing payload={example} />
    </>
  )
}
