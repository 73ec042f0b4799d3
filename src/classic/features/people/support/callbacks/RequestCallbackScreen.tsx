/*
 * The screen on which the user asks to be rung back. One CallbackState serves all of it: Form
 * edits it, SureButton sends it, and Recent shows the list that it loads. Once the entry is saved,
 * a confirmation takes the place of the form, and the recent calls stay below either. The
 * confirmation reads number and time from that same state, so these must survive the save.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { PickField } from '#classic/kit/controls/PickField.tsx'
import { askTime } from '#classic/kit/dates/askTime.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { HomeSectionHeader } from '#classic/kit/home/HomeSectionHeader.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { smallInkOf } from '#classic/kit/theme/tones.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, phoneToday } from '#core/time/businessDay.ts'
import { formatClock24h } from '#core/time/clockText.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { CallBackIcon, CallIcon, CheckIcon, CloseIcon, TalkingIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { supportTexts } from '../texts/index.ts'
import { CallbackState, REASONS } from './CallbackState.ts'
import styles from './callbacks.module.css'
import { callTime } from './callTime.ts'

/**
 * Counted from today, which can be picked too: on 5 March the last day on offer is 19 March.
 */
const DAYS_AHEAD = 14
/**
 * Stands in when a day was picked but the question for the hour was left unanswered.
 */
const NO_HOUR = '10:00'

export default observer(function RequestCallbackScreen({ close }: ScreenProps<object>) {
  const t = useTexts(supportTexts)
  const dates = useTexts(dateTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  // Built inside the initialiser, so it is made once for the mounted screen. Built in the render
  // itself, a fresh state would replace what was typed each time.
  const [state] = useState(() => new CallbackState(app))
  // "void" matters here: React takes what an effect returns for its cleanup function, and a
  // promise is not one.
  useEffect(() => void state.recent.load(), [state])
  const { saving } = state.entry
  return (
    <Page testId="callback" title={t.requestCallback} onBack={close}>
      <div className={styles.page}>
        {saving.state === 'saved' ? (
          <ModernEmptyState
            icon={<CheckIcon />}
            title={t.callYouBack}
            text={
              state.time
                ? t.willRingAround(state.mobile.trim(), callTime(dates, state.time))
                : t.willRingSoon(state.mobile.trim())
            }
            action={{ label: common.done, testId: 'callback-done', onTap: () => close() }}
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
  const dates = useTexts(dateTexts)
  const t = useTexts(supportTexts)
  const clock = useApp().get(ServerClock)
  const { saving } = state.entry
  // Asks for the day first and then for the hour. Closing the first question changes nothing,
  // while closing the second still sets a time, with the hour from NO_HOUR.
  const pickTime = async () => {
    // The same clock by which CallbackState judges whether a time is over, read once so that the
    // first day and the suggested hour belong to the same moment.
    const now = clock.now()
    const today = phoneToday(now)
    const day = await pickDate({
      title: t.preferredTime,
      initial: today,
      min: today,
      max: addDays(today, DAYS_AHEAD),
    })
    if (!day) return
    const hour = await askTime({ title: t.preferredTime, time: formatClock24h(now) })
    // A date and time without a zone is read as local time, so 16:07 means 16:07 on this phone.
    // choose may still refuse the result: with today picked at 15:00 and no hour given, 10:00 is
    // over, and the state gets a message instead of the time.
    state.choose(new Date(`${day}T${hour ?? NO_HOUR}:00`))
  }
  // The chips show translated labels but pick the English key of REASONS, which is what gets sent.
  // The button to clear the time appears only when one is set; clearing it means as soon as
  // possible.
  return (
    <>
      <Strip tone="good" icon={<TalkingIcon />}>
        <b className={styles.lead}>{t.preferACall}</b>
        {t.tellWhen}
      </Strip>
      <SureFields of={state.entry}>
        <b>{t.whatAbout}</b>
        <ChoiceChips
          label={t.whatAbout}
          items={Object.entries(REASONS).map(([value, name]) => ({ value, label: t[name] }))}
          value={state.reason}
          onPick={(reason) => state.change({ reason })}
        />
        <CustomTextField
          label={t.mobile}
          hint={t.yourNumber}
          keyboard="tel"
          autoComplete="tel"
          icon={<CallIcon />}
          value={state.mobile}
          testId="callback-mobile"
          onChange={(mobile) => state.change({ mobile })}
        />
        <CustomTextField
          label={t.anythingElse}
          hint={t.describeBriefly}
          lines={8}
          value={state.note}
          testId="callback-note"
          onChange={(note) => state.change({ note })}
        />
        <div className={styles.time}>
          <PickField
            label={t.preferredTimeOptional}
            hint={t.asSoonAsPossible}
            value={state.time && callTime(dates, state.time)}
            testId="callback-time"
            onTap={pickTime}
          />
          {state.time && (
            <IconButton
              label={t.asSoonAsPossible}
              icon={<CloseIcon width={22} />}
              testId="callback-soon"
              onTap={() => state.change({ time: undefined })}
            />
          )}
        </div>
      </SureFields>
      <SureButton
        of={saving}
        icon={<CallBackIcon />}
        label={t.sendCallback}
        wrong={state.wrong}
        refused={() => t.callbackNotSent}
        testId="callback-send"
        errorTestId="callback-error"
        onSave={state.send}
      />
    </>
  )
})

/**
 * New and scheduled calls have no entry, and neither has a status that isn't known here. They all
 * get the amber that Recent falls back to.
 */
const TONES: Readonly<Record<string, string>> = {
  done: 'var(--green-live)',
  calling: 'var(--blue)',
  cancelled: 'var(--ink-soft)',
}

const STATUSES = {
  new: 'call_new',
  scheduled: 'call_scheduled',
  calling: 'call_calling',
  done: 'call_done',
  cancelled: 'call_cancelled',
} as const

/**
 * Turns the reason stored with a call back into the user's language: 'Sales' becomes t.aboutSales.
 * One that REASONS doesn't list is shown just as it came.
 */
const nameOf = (t: TextsOf<typeof supportTexts>, reason: string) => {
  const name = REASONS[reason as keyof typeof REASONS]
  return name ? t[name] : reason
}

/** The calls that he has asked for: without them he would ask again. */
function Recent({ state }: { state: CallbackState }) {
  const t = useTexts(supportTexts)
  const older = useTexts(olderTexts)
  // Nothing is drawn while the list loads, and an empty list leaves the heading out too. The first
  // five calls are shown in the order they were received, since nothing sorts them here.
  return (
    <LoadView
      of={state.recent}
      skeleton={null}
      failed={t.recentNotLoaded}
      retry={older.tryAgain}
      retryTestId="callback-again"
    >
      {(calls) =>
        calls.length > 0 && (
          <section data-testid="callback-recent">
            <HomeSectionHeader title={t.recentRequests} />
            {calls.slice(0, 5).map(({ reason, status }, at) => {
              // One tone colours both the dot and, through smallInkOf, the status word beside it.
              // A status without a text of its own is shown as it came.
              const tone = TONES[status] ?? 'var(--amber-live)'
              return (
                // biome-ignore lint/suspicious/noArrayIndexKey: not every server tells which is which
                <p key={at} className={styles.call}>
                  <i style={{ backgroundColor: tone }} aria-hidden="true" />
                  {nameOf(t, reason)}
                  <b style={{ color: smallInkOf(tone) }}>
                    {status in STATUSES ? t[STATUSES[status as keyof typeof STATUSES]] : status}
                  </b>
                </p>
              )
            })}
          </section>
        )
      }
    </LoadView>
  )
}
