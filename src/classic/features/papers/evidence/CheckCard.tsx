import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { dMon } from '#classic/kit/dates/shortDates.ts'
import { BvCard } from '#kit/layout/Card.tsx'
import { type JaanchSaar, MOST_DAYS } from './dayCheck.ts'
import type { ExportState } from './ExportState.ts'
import styles from './evidence.module.css'

/** Which days of the range are sealed. */
export const CheckCard = observer(function CheckCard({ pack }: { pack: ExportState }) {
  return (
    <BvCard pad={0}>
      <div className={styles.check} data-testid="export-jaanch">
        <Found pack={pack} />
      </div>
    </BvCard>
  )
})

const Found = observer(function Found({ pack }: { pack: ExportState }) {
  const { length } = pack.days
  if (length === 0) return <Line>Tareekh ka daayra chunein</Line>
  if (pack.isTooLong) {
    return <Line tone="warn">{`${length} din — jaanch ${MOST_DAYS} din tak hi chalti hai; daayra chhota karein`}</Line>
  }
  if (pack.isChecking) return <Line tone="soft">{`Jaanch chal rahi… ${pack.results.length}/${length}`}</Line>
  return <Summary {...pack.saar} />
})

const NAMED = 6

const Summary = ({ sealed, open, pages, unknown }: JaanchSaar) => (
  <>
    <Line>{`✓ ${sealed} din seal ho chuke`}</Line>
    {open.length > 0 && (
      <Line tone="open">
        {`⚠ ${open.length} din band nahi hue`}
        <small>
          {open.slice(0, NAMED).map(dMon).join(', ')}
          {open.length > NAMED && ` +${open.length - NAMED}`}
        </small>
      </Line>
    )}
    <Line>{`✓ ${pages} parche store mein maujood (seal hue dinon ke)`}</Line>
    {unknown > 0 && <Line tone="soft">{`? ${unknown} din ka pata nahi — server ne jawab nahi diya`}</Line>}
  </>
)

const Line = ({ tone, children }: { tone?: 'warn' | 'soft' | 'open'; children: ReactNode }) => (
  <p data-tone={tone}>{children}</p>
)
