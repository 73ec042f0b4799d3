/*
 * Lists the security codes as cards in a virtual list that can be pulled to refresh. LoadView
 * picks between the list, the empty state and the failure text, and both retrying and pulling work
 * on the same Load the screen handed in. A tap on a card opens the details dialog of that code.
 */
import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { Virtualizer } from 'virtua'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import type { Load } from '#core/async/Load.ts'
import type { SecurityCode } from '#data/stock/excise/SecurityCode.ts'
import { QrIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PullToRefresh } from '#kit/layout/PullToRefresh.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from '../excise.module.css'
import { tint } from '../exciseFigures.ts'
import { excisePageTexts } from '../texts/index.ts'
import { CODE_LOOKS, showCode } from './codeLook.tsx'

/**
 * The height virtua assumes for a row it hasn't measured yet: 500 codes start as about 40,000 px
 * of scroll length. Keep it near the real card height, or the scrollbar jumps.
 */
const ROW_PX = 80

/** A shop has a code for each of its bottles: only those in sight are drawn. */
export const AllCodes = observer(function AllCodes({ codes }: { codes: Load<readonly SecurityCode[]> }) {
  const t = useTexts(excisePageTexts)
  const common = useTexts(commonTexts)
  // PullToRefresh and the Virtualizer have to share this one element, since the list works out its
  // visible rows from the scroll position there.
  const place = useRef<HTMLDivElement>(null)
  return (
    <PullToRefresh place={place} onRefresh={codes.load} testId="codes">
      <LoadView
        of={codes}
        empty={<StateView icon={<QrIcon width={64} />} text={t.noCodes} />}
        saysWhy
        retry={common.retry}
        failed={t.codesNotLoaded}
      >
        {(all) => (
          <Virtualizer scrollRef={place} itemSize={ROW_PX} item={TappableRow} data={all}>
            {(code) => <CodeCard key={code.id} code={code} />}
          </Virtualizer>
        )}
      </LoadView>
    </PullToRefresh>
  )
})

function CodeCard({ code }: { code: SecurityCode }) {
  const t = useTexts(excisePageTexts)
  const app = useApp()
  // The status is the key to both the look and the text, so a new status needs an entry in
  // CODE_LOOKS and in the page's texts.
  const { tone, Icon } = CODE_LOOKS[code.status]
  return (
    <div className={styles.code}>
      <Card radius={12} pad={12} testId={`code-${code.securityCode}`} onTap={() => showCode(app, code)}>
        <Row
          inCard
          chevron
          lead={<IconBox icon={<Icon />} tone={tone} fill={tint(tone)} />}
          title={code.securityCode}
          sub={<span style={{ color: tone }}>{t[code.status]}</span>}
        />
      </Card>
    </div>
  )
}
