/*
 * Shows the setup checklist in two forms, compact and framed, over the same entries; dismissing
 * the framed one removes it until the gallery is mounted again.
 */
import { useState } from 'react'
import { Row } from '../layout/Row.tsx'
import { SetupChecklist } from './SetupChecklist.tsx'

/**
 * Only `team` is done, which agrees with the 1/3 written by hand below.
 */
const entries = ['stock', 'team', 'bank'].map((name) => ({
  name,
  done: name === 'team',
  row: <Row title={`${name}: शुरुआती स्टॉक का रजिस्टर भेजें`} chevron onTap={() => {}} />,
}))

export default function ChecklistGallery() {
  const [isShown, show] = useState(true)
  return (
    <div style={{ display: 'grid', gap: 12, padding: 16 }}>
      <SetupChecklist compact id="compact" title="शुरुआत की सूची" trailing="1/3" entries={entries} />
      {isShown && (
        <SetupChecklist
          id="framed"
          title="दुकान शुरू करने से पहले के सब काम"
          trailing="1/3"
          entries={entries}
          onDismiss={() => show(false)}
        />
      )}
    </div>
  )
}
