/*
 * Closes a day's queries, or opens them again if they are closed. BandState holds the day, the
 * typed reason and the running change, and decides what is allowed; the screen and its two parts
 * only read it and pass on input. A successful act closes the screen with the new day as its
 * result, while leaving closes it with none. Above the reason stand the counts, the changed
 * answers and who gave them.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { SawaalDinPoora } from '#data/desk/day-queries/SawaalDinPoora.ts'
import { Button, V2Button } from '#kit/controls/Button.tsx'
import { V2Field } from '#kit/controls/Field.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { CheckIcon, LockIcon, WarningIcon } from '#kit/icons.ts'
import { V2FormCard } from '#kit/layout/Card.tsx'
import { V2FormRow } from '#kit/layout/KeyValue.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { useBusy } from '#kit/stack/useLayer.ts'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { BandState } from './BandState.ts'
import { queryDate } from './queryDate.ts'
import { SaleClosesInChat } from './SaleClosesInChat.tsx'
import styles from './SawaalBandScreen.module.css'
import type { BandInput } from './screens.ts'

/**
 * Cuts only the list. The number of kept answers still comes from all changes: with 20 answered
 * and 15 changed, 12 are listed and 5 count as kept.
 */
const MOST_CHANGES = 12

export default observer(function SawaalBandScreen({ close, ...input }: ScreenProps<BandInput, SawaalDinPoora>) {
  const app = useApp()
  const bhasha = app.get(Bhasha)
  const { configText } = bhasha
  // Made once, on the first drawing. A new BandState at each drawing would lose the typed reason
  // and the running change; for the same reason a later input isn't looked at.
  const [band] = useState(() => new BandState(app, input))
  const { day, needsReason } = band
  const { busy } = band.change
  useBusy(busy)

  // While the change runs, neither the back button nor the "not now" button has an action, so the
  // screen stays until the result is known.
  const leave = busy ? undefined : () => close()
  // Without a result the screen stays open, and a message appears only if the change has left an
  // error. With one, the message goes by the returned day: done.close is set after closing and not
  // after reopening. That day is then handed to whoever opened the screen.
  const act = async () => {
    const done = await band.act()
    if (!done) return band.change.error && snack(band.change.error, { tone: 'error' })
    snack(configText(done.close ? 'dq.close.done' : 'dq.saved'), { tone: 'success' })
    close(done)
  }
  // day.close decides the direction for the whole screen. The title is also the button's label, so
  // the two can't disagree.
  const title = configText(day.close ? 'dq.reopen_day' : 'dq.close_day')
  return (
    <V2Page
      pad="16px"
      title={title}
      subtitle={`${day.shopName} · ${queryDate(bhasha, day.date, app.get(ServerClock).now())}`}
      onBack={leave}
      bottom={
        <div className={styles.bar} data-look="v2">
          {!band.isBlocked && (
            <V2Button
              minHeight={54}
              label={title}
              busy={busy}
              testId="sawaal-band-karo"
              onTap={band.canAct ? act : undefined}
            />
          )}
          <Button
            kind="text"
            look="v2"
            label={configText('dq.close.not_now')}
            testId="sawaal-abhi-nahi"
            onTap={leave}
          />
        </div>
      }
    >
      <Summary band={band} />
      <Changes band={band} />
      {needsReason && (
        <V2Field
          label={configText(day.close ? 'dq.close.reopen_reason' : 'dq.close.reason')}
          value={band.reason}
          onChange={band.write}
          lines={8}
          maxLength={1000}
          testId="sawaal-wajah"
        />
      )}
      {!day.close && (
        <p className={styles.lock}>
          <LockIcon width={18} />
          {configText('dq.close.lock')}
        </p>
      )}
    </V2Page>
  )
})

/**
 * One open question is enough for the warning icon and the blocked heading, which gives their
 * number. The lines for a blocked day and for one that is for others to close are separate
 * conditions of BandState.
 */
const Summary = observer(function Summary({ band }: { band: BandState }) {
  const { configText } = useApp().get(Bhasha)
  const { open, answered, day } = band
  const asked = day.questions.length
  const Icon = open > 0 ? WarningIcon : CheckIcon
  return (
    <V2FormCard>
      <div className={styles.summary}>
        <span className={styles.badge} data-open={open > 0 || undefined}>
          <Icon width={26} />
        </span>
        <div>
          <strong>{open > 0 ? configText('dq.close.blocked', { n: open }) : configText('dq.close.ready')}</strong>
          {band.isBlocked && <p>{configText('dq.close.blocked_sub')}</p>}
          {band.isForOthers && <p>{configText('dq.close.not_allowed')}</p>}
        </div>
      </div>
      <V2FormRow label={configText('dq.close.asked')} value={asked} />
      <V2FormRow label={configText('dq.close.answered')} value={`${answered.length} / ${asked}`} />
      <SaleClosesInChat />
    </V2FormCard>
  )
})

/**
 * With nothing answered there are neither changes nor names to show, so both cards are left out.
 */
const Changes = observer(function Changes({ band }: { band: BandState }) {
  const { configText } = useApp().get(Bhasha)
  // answerers yields pairs of name and count. They are spread into an array to be mapped, and an
  // empty name is shown as a dash.
  const { changed, answered, answerers } = band
  const kept = answered.length - changed.length
  if (answered.length === 0) return null
  return (
    <>
      <V2FormCard testId="sawaal-badla">
        <h2 className={styles.title}>{configText('dq.close.changed')}</h2>
        {changed.slice(0, MOST_CHANGES).map(({ key, text, answer }) => (
          <div key={key} className={styles.change}>
            <p data-lines="4">{text}</p>
            <strong>{answer?.value}</strong>
          </div>
        ))}
        {kept > 0 && <p className={styles.kept}>{configText('dq.close.kept', { n: kept })}</p>}
      </V2FormCard>
      <V2FormCard>
        <h2 className={styles.title}>{configText('dq.close.who')}</h2>
        <div className={shared.chips6}>
          {[...answerers].map(([name, count]) => (
            <Tag key={name} label={`${name || '—'} · ${count}`} />
          ))}
        </div>
      </V2FormCard>
    </>
  )
})
