import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent } from 'react'
import type { EntryInDoubt } from '#core/pending/EntryInDoubt.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Button, type ButtonProps } from '../controls/Button.tsx'
import { FormError } from '../layout/FormError.tsx'
import { confirm } from '../stack/confirm.tsx'
import styles from './SureForm.module.css'
import { formTexts } from './texts/index.ts'

const LOOK_EACH_MS = 15_000

interface Props extends Pick<ButtonProps, 'look'> {
  of: SureSave
  /** What the form's own button does: it says how the entry has ended, and closes the form. */
  onSave: (() => unknown) | undefined
  /** What happens if it is there already, and is sent again. "It will be there twice" unless given. */
  ifThere?: string
}

/** For a page that has a button of its own: to be shown in its place while nobody knows whether the entry has arrived. */
export const SureDoubt = observer(function SureDoubt({ of, onSave, look = 'v2', ifThere }: Props) {
  const doubt = useDoubt(of, onSave)
  return (
    doubt && (
      <div className={styles.foot}>
        <FormError text={doubt.text} isOpen />
        <Button look={look} label={doubt.label} minHeight={54} onTap={doubt.onTap ?? onSave} />
        <WaysOut of={of} onSave={onSave} look={look} ifThere={ifThere} />
      </div>
    )
  )
})

/** What is said of an entry in doubt, and what its main button does. The phone goes on looking as long as this is shown. */
export function useDoubt(of: SureSave, onSave: Props['onSave']) {
  const t = useTexts(formTexts)
  const { sendAgain, done } = useTexts(commonTexts)
  const { entry } = of
  const isInDoubt = of.state === 'unknown'
  const save = onSave ?? (() => entry?.save())
  useLooking(isInDoubt ? entry : undefined, save)
  if (!isInDoubt) return undefined
  if (!entry) return { text: t.notKnownYet, label: t.checkAgain }
  const { known, hasList } = entry
  if (known === 'cameAsFirst') return { text: t.cameAsFirst, label: done, onTap: save }
  if (known === 'missing') return { text: t.notThereYet, label: sendAgain, onTap: save }
  const text = known ? t.isItThere(known.toCompare) : t.notKnownYet
  return { text, label: hasList ? t.checkAgain : sendAgain, onTap: save }
}

function useLooking(entry: EntryInDoubt | undefined, save: () => unknown) {
  const { clock } = useApp().platform
  const look = useEffectEvent(async (isWanted: () => boolean) => {
    const isThere = await entry?.look()
    // What he has corrected in vain he has to read first.
    if (isThere && isWanted() && entry?.known !== 'cameAsFirst') await save()
  })
  useEffect(() => {
    if (!entry?.hasList) return
    let isShown = true
    const isWanted = () => isShown
    // A tap has just looked; a form that begins with it hasn't.
    if (!entry.known) void look(isWanted)
    const stop = clock.every(LOOK_EACH_MS, () => void look(isWanted))
    return () => {
      isShown = false
      stop()
    }
  }, [entry, clock])
}

/** They stand below the button, and on a small phone so below the screen: nobody looks there for a way out. */
const bringWaysIntoView = (ways: HTMLElement | null) => ways?.scrollIntoView({ block: 'nearest' })

/** For an `Entry` in doubt: whatever else can be done than to wait. */
export const WaysOut = observer(function WaysOut({ of, onSave, look, ifThere }: Props) {
  const t = useTexts(formTexts)
  const { sendAgain } = useTexts(commonTexts)
  const { entry, state } = of
  if (state !== 'unknown' || !entry || entry.known === 'cameAsFirst') return null
  const { known, mayCorrect } = entry
  const save = onSave ?? entry.save
  const drop = async () => {
    const question = { title: t.throwAwayAsk, text: t.mayStillArrive, yes: t.throwAway, danger: true }
    if (await confirm({ ...question, yesTestId: 'entry-drop-yes' })) await entry.drop()
  }
  const isThere = async () => {
    await entry.say(true)
    // What he has corrected in vain he has to read first.
    if (entry.known !== 'cameAsFirst') await save()
  }
  const again = async () => {
    const question = { title: t.sendAgainAsk, text: ifThere ?? t.wouldBeTwice, yes: sendAgain, danger: true }
    if (!(await confirm({ ...question, yesTestId: 'entry-again-yes' }))) return
    await entry.say(false)
    if (entry.known === 'missing') await save()
  }
  const way = { look, kind: 'outlined', minHeight: 48 } as const
  return (
    <div ref={bringWaysIntoView} className={styles.ways}>
      {typeof known === 'object' && (
        <>
          <Button {...way} label={t.yesItIs} testId="entry-there" onTap={isThere} />
          <Button {...way} label={sendAgain} testId="entry-again" onTap={again} />
        </>
      )}
      {known === 'missing' && mayCorrect && (
        <Button {...way} label={t.correctIt} testId="entry-correct" onTap={entry.correct} />
      )}
      <Button {...way} label={t.throwAway} danger testId="entry-drop" onTap={drop} />
    </div>
  )
})
