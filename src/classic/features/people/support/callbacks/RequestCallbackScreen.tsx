import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { askTime } from '#classic/kit/dates/askTime.tsx'
import { HomeSectionHeader } from '#classic/kit/home/HomeSectionHeader.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { smallInkOf } from '#classic/kit/theme/tones.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, phoneToday } from '#core/time/businessDay.ts'
import { formatClock24h } from '#core/time/clockText.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { PickField } from '#kit/controls/PickField.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { CallBackIcon, CallIcon, CheckIcon, CloseIcon, TalkingIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useWhileOpen } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { CallbackState, REASONS } from './CallbackState.ts'
import styles from './callbacks.module.css'
import { callTime } from './callTime.ts'

const DAYS_AHEAD = 14
const NO_HOUR = '10:00'
const REASON_CHIPS = REASONS.map((value) => ({ value, label: value }))

export default observer(function RequestCallbackScreen({ close }: ScreenProps<object>) {
  const app = useApp()
  const [state] = useState(() => new CallbackState(app))
  useEffect(() => void state.recent.load(), [state])
  useWhileOpen(state.start)
  const { saving } = state.sending
  return (
    <Page look="older" testId="callback" top={<CustomAppBar title="Request a callback" onBack={() => close()} />}>
      <div className={styles.page}>
        {saving.state === 'saved' ? (
          <ModernEmptyState
            icon={<CheckIcon />}
            title="We'll call you back"
            text={`Our support team will ring you on ${state.mobile.trim()} ${
              state.time ? `around ${callTime(state.time)}` : 'as soon as possible'
            }.`}
            action={{ label: 'Done', testId: 'callback-done', onTap: () => close() }}
            testId="callback-sent"
          />
        ) : (
          <Form state={state} />
        )}
        <Recent state={state} />
      </div>
    </Page>
  )
})

const Form = observer(function Form({ state }: { state: CallbackState }) {
  const clock = useApp().get(ServerClock)
  const { saving } = state.sending
  const pickTime = async () => {
    const now = clock.now()
    const today = phoneToday(now)
    const day = await pickDate({
      title: 'Preferred time',
      initial: today,
      min: today,
      max: addDays(today, DAYS_AHEAD),
    })
    if (!day) return
    const hour = await askTime({ title: 'Preferred time', time: formatClock24h(now) })
    state.choose(new Date(`${day}T${hour ?? NO_HOUR}:00`))
  }
  return (
    <>
      <Strip tone="good" icon={<TalkingIcon aria-hidden="true" />}>
        <b className={styles.lead}>Prefer a call?</b>
        Tell us when to reach you and our team will ring you back.
      </Strip>
      <SureFields of={saving}>
        <b>What is it about?</b>
        <ChoiceChips
          label="What is it about?"
          items={REASON_CHIPS}
          value={state.reason}
          onPick={(reason) => state.change({ reason })}
        />
        <CustomTextField
          label="Mobile number"
          hint="Your number"
          keyboard="tel"
          autoComplete="tel"
          icon={<CallIcon aria-hidden="true" />}
          value={state.mobile}
          testId="callback-mobile"
          onChange={(mobile) => state.change({ mobile })}
        />
        <CustomTextField
          label="Anything we should know? (optional)"
          hint="Describe your issue briefly…"
          lines={8}
          value={state.note}
          testId="callback-note"
          onChange={(note) => state.change({ note })}
        />
        <div className={styles.time}>
          <PickField
            look="older"
            label="Preferred time (optional)"
            hint="As soon as possible"
            value={state.time && callTime(state.time)}
            testId="callback-time"
            onTap={pickTime}
          />
          {state.time && (
            <IconButton
              label="As soon as possible"
              icon={<CloseIcon width={22} height={22} aria-hidden="true" />}
              testId="callback-soon"
              onTap={() => state.change({ time: undefined })}
            />
          )}
        </div>
      </SureFields>
      <SureButton
        look="older"
        of={saving}
        icon={<CallBackIcon />}
        label="Request callback"
        wrong={state.wrong}
        refused={() => "Couldn't send the request. Please try again."}
        testId="callback-send"
        errorTestId="callback-error"
        onSave={state.send}
      />
    </>
  )
})

const TONES: Readonly<Record<string, string>> = {
  done: 'var(--green-live)',
  calling: 'var(--blue)',
  cancelled: 'var(--ink-soft)',
}

/** Whoever doesn't see what he has asked for asks again. */
const Recent = ({ state }: { state: CallbackState }) => (
  <LoadView
    of={state.recent}
    skeleton={null}
    failed="Your recent requests could not be loaded"
    retry="Try Again"
    retryTestId="callback-again"
  >
    {(calls) =>
      calls.length > 0 && (
        <section data-testid="callback-recent">
          <HomeSectionHeader title="Your recent requests" />
          {calls.slice(0, 5).map(({ reason, status }, at) => {
            const tone = TONES[status] ?? '#f59e0b'
            return (
              // biome-ignore lint/suspicious/noArrayIndexKey: not every server tells which is which
              <p key={at} className={styles.call}>
                <i style={{ backgroundColor: tone }} aria-hidden="true" />
                {reason}
                <b style={{ color: smallInkOf(tone) }}>{status}</b>
              </p>
            )
          })}
        </section>
      )
    }
  </LoadView>
)
