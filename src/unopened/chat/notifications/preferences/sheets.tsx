/*
 * Opens the sheets of the notification preferences: the channels of a category, the days of a
 * reminder, and the word on how a save ended. They differ in when a choice counts. The channel
 * sheet reports each switch to its caller at once, while the day sheet keeps its choice to itself
 * until Done and hands it over through `close`. Neither saves anything itself; that is left to the
 * caller.
 */
import { type ReactNode, useState } from 'react'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CheckRow } from '#kit/controls/CheckRow.tsx'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { CancelledIcon, CheckCircleIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import type { Channel } from '#unopened/chat/notifications/NotificationPreferences.ts'
import { readable } from '../notificationLook.ts'
import { type CategoryLook, CHANNELS, Tile } from './preferenceLooks.tsx'
import styles from './preferences.module.css'
import { DAYS, DAYS_OF, isChosen, type Repeat, repeatOf, toggleDay } from './reminderWords.ts'

/**
 * Shared by the sheets here, so that they keep one look.
 */
const OLDER = { look: 'older' } as const

interface ChannelsProps {
  /**
   * `of` gives the sheet its title and icon, `first` is the state of the switches at opening, and
   * `onChange` hears of each tap.
   */
  of: CategoryLook
  first: ReadonlySet<Channel>
  onChange: (channel: Channel, isOn: boolean) => void
}

/** By which channels a category is heard. Each tap counts at once. */
export const showCategoryChannels = (props: ChannelsProps) =>
  showSheet(() => <CategoryChannels {...props} />, { ...OLDER, testId: 'category-channels' })

function CategoryChannels({ of, first, onChange }: ChannelsProps) {
  // The sheet keeps its own set from here on. `first` is read once, at opening, so the switches
  // move by what is tapped here and not by a later `first`.
  const [shown, setShown] = useState(first)
  const change = (channel: Channel, isOn: boolean) => {
    // A copy, because React compares by identity: the same set, altered, would not redraw the
    // switches, and it would change the caller's `first` as well.
    const next = new Set(shown)
    if (isOn) next.add(channel)
    else next.delete(channel)
    setShown(next)
    // The caller gets the one channel that was tapped, not the whole set, so it can change that
    // and leave the others alone.
    onChange(channel, isOn)
  }
  return (
    <>
      <SheetHead
        title={
          <>
            <Tile Icon={of.Icon} colour={of.colour} />
            {`${of.name} Notifications`}
          </>
        }
      >
        <p>Configure alert channels</p>
      </SheetHead>
      <div className={styles.rows}>
        {CHANNELS.map(({ channel, short, ...look }) => (
          <SwitchRow
            key={channel}
            icon={<Tile {...look} />}
            label={short}
            isOn={shown.has(channel)}
            testId={`category-${channel}`}
            onChange={(isOn) => change(channel, isOn)}
          />
        ))}
      </div>
    </>
  )
}

interface AnswersProps {
  colour: string
  onCancel: () => void
  onDone: (() => void) | undefined
}

const Answers = ({ colour, onCancel, onDone }: AnswersProps) => (
  <SideBySide>
    <CustomButton kind="outlined" label="Cancel" onTap={onCancel} />
    <CustomButton label="Done" accent={readable(colour)} testId="sheet-done" onTap={onDone} />
  </SideBySide>
)

/**
 * Gives the chosen days after Done, and undefined after Cancel, so a caller can tell "leave it as
 * it was" from a new choice.
 */
export const askDays = (days: readonly string[], colour: string): Promise<readonly string[] | undefined> =>
  showSheet<readonly string[]>((close) => <RepeatDays first={days} colour={colour} close={close} />, OLDER)

/**
 * The values are keys of `DAYS_OF`, where a tapped chip finds its days, and also what `repeatOf`
 * gives back, which marks the chip that fits.
 */
const QUICK: readonly { value: Repeat; label: string; testId: string }[] = [
  { value: 'every', label: 'Every Day', testId: 'days-every' },
  { value: 'weekdays', label: 'Weekdays', testId: 'days-weekdays' },
  { value: 'weekends', label: 'Weekends', testId: 'days-weekends' },
]

interface DaysProps {
  first: readonly string[]
  colour: string
  /**
   * Without days it means Cancel.
   */
  close: (days?: readonly string[]) => void
}

/**
 * The chips and the rows share the one list `days`; which chip is marked is worked out from it
 * anew at each drawing. After "Every Day" the list has seven names, so taking Sunday out leaves
 * six and no chip is marked. Done with an empty list gives ["daily"], so the caller doesn't get a
 * reminder without days.
 */
function RepeatDays({ first, colour, close }: DaysProps) {
  const { haptics } = useApp().platform
  const [days, setDays] = useState(first)
  const toggle = (day: string) => {
    haptics.selection()
    // `toggleDay` makes a new list, so `first` stays as the caller gave it and Cancel has nothing
    // to undo.
    setDays(toggleDay(days, day))
  }
  return (
    <div className={shared.stack14}>
      <SheetHead title="Repeat Days" />
      <ChoiceChips
        label="Repeat Days"
        items={QUICK}
        value={repeatOf(days)}
        onPick={(repeat) => setDays(DAYS_OF[repeat])}
      />
      <div>
        {DAYS.map(([day, name]) => (
          <CheckRow key={day} checked={isChosen(days, day)} testId={`day-${day}`} onChange={() => toggle(day)}>
            {name}
          </CheckRow>
        ))}
      </div>
      <Answers colour={colour} onCancel={() => close()} onDone={() => close(days.length > 0 ? days : ['daily'])} />
    </div>
  )
}

/** How a save has ended. */
export function showEnd(title: string, text: ReactNode, isBad = false): Promise<void> {
  // `isBad` picks the icon here and the kind below together. A good end borrows the "noData" kind,
  // with its own icon and words. The promise lets the caller wait until the sheet is closed.
  const Icon = isBad ? CancelledIcon : CheckCircleIcon
  return showSheet(
    (close) => (
      <ModernEmptyState
        kind={isBad ? 'loadError' : 'noData'}
        icon={<Icon />}
        title={title}
        text={text}
        action={{ label: 'OK', testId: 'save-ok', onTap: () => close() }}
      />
    ),
    { ...OLDER, label: title, testId: 'save-end' },
  )
}
