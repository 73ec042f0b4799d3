import { reaction, when } from 'mobx'
import { observer } from 'mobx-react-lite'
import { type ReactNode, useContext, useEffect, useEffectEvent, useLayoutEffect, useState } from 'react'
import type { Work } from '#core/drafts/Work.ts'
import type { Entry } from '#core/pending/Entry.ts'
import { SENT_ELSEWHERE, type SureSave } from '#core/pending/SureSave.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Button, type ButtonProps } from '../controls/Button.tsx'
import { FormError } from '../layout/FormError.tsx'
import { BvNote } from '../layout/FormText.tsx'
import { pageStack } from '../stack/PageStack.ts'
import { snack } from '../stack/snack.ts'
import { LayerContext, useBusy, useLayerWork, useWhileOpen } from '../stack/useLayer.ts'
import shared from '../theme/shared.module.css'
import { useDoubt, WaysOut } from './SureDoubt.tsx'
import styles from './SureForm.module.css'
import { formTexts } from './texts/index.ts'

type SureFieldsProps =
  | { of: EntryToKeep; work?: never; children: ReactNode }
  | {
      of: SureSave
      /** All that is entered for it. "none": only buttons stand in here. */
      work: Work | 'none'
      children: ReactNode
    }

/**
 * The fields of one entry. As long as nobody knows whether it has arrived, they are locked; and nothing but the user's own
 * step back closes them unasked while something would be lost. For something new that is an `Entry`, which is kept on the
 * phone.
 */
export const SureFields = observer(function SureFields({ of, work, children }: SureFieldsProps) {
  const entry = 'saving' in of ? of : undefined
  const saving = 'saving' in of ? of.saving : of
  useSentWork(entry?.work ?? (work === 'none' ? undefined : work), saving)
  useKeptEntry(entry)
  const layer = useContext(LayerContext)
  useWritten(saving, layer ? () => pageStack.close(layer) : undefined)
  return (
    <fieldset className={shared.stack14} disabled={saving.locked}>
      {entry && <LastEntry of={entry} />}
      {children}
    </fieldset>
  )
})

type EntryToKeep = Pick<Entry<unknown, unknown>, 'saving' | 'work' | 'keepOnLeaving' | 'hasAside' | 'takeAside'>

/**
 * For a page without `SureFields`. Its user has said that the books have his entry already: there is nothing more to enter,
 * or only the rest of it.
 */
export function useWritten(of: SureSave, close: (() => void) | undefined) {
  const app = useApp()
  const leave = useEffectEvent(() => close?.())
  useEffect(
    () =>
      reaction(
        () => of.there,
        (there) => {
          if (there && there.rest > 0) snack(app.get(Bhasha).of(formTexts).takenOut)
          else if (there) leave()
        },
      ),
    [of, app],
  )
}

/** The way back for whoever has called his last entry the same as another, and sees now that it wasn't. */
export const LastEntry = observer(function LastEntry({
  of,
}: {
  of: Pick<EntryToKeep, 'hasAside' | 'takeAside' | 'work'>
}) {
  const t = useTexts(formTexts)
  if (!of.hasAside || of.work.isBegun) return null
  return (
    <BvNote
      kind="amber"
      size={14}
      text={t.lastWasThere}
      action={t.writeAfterAll}
      actionTestId="entry-after-all"
      onAction={() => of.takeAside()}
    />
  )
})

/** For an entry whose fields aren't `SureFields`; together with `useSentWork`. */
export function useKeptEntry(entry: EntryToKeep | undefined) {
  useWhileOpen(() => entry?.keepOnLeaving(), entry)
}

/** For an entry whose fields aren't `SureFields`. */
export function useSentWork(work: Work | undefined, of: SureSave) {
  useLayerWork(work)
  useLayoutEffect(() => {
    if (!work) return
    // The page below this one may show the same entry, and goes on with it.
    const { sender } = work
    work.sender = of
    // The form may stay open, and take another entry.
    const stop = when(
      () => of.state === 'saved',
      () => work.kept(work.text),
    )
    return () => {
      stop()
      work.sender = sender
    }
  }, [work, of])
}

interface SureButtonProps extends Pick<ButtonProps, 'danger' | 'accent' | 'look' | 'icon' | 'kind'> {
  of: SureSave
  label: string
  /** Missing while there is nothing to save. */
  onSave: (() => unknown) | undefined
  /** What the form itself finds wrong, so that nothing was sent. */
  wrong?: string
  /** What the page says when the server has refused it and nobody knows why; "Not saved" unless given. */
  failed?: string | undefined
  /** For forms with words of their own for single refusals. */
  refused?: (refusal: ApiResponse) => string | undefined
  /** Stands before it: "Failed: ". */
  lead?: string | undefined
  testId?: string
  errorTestId?: string
}

/** Saves the entry, and says what has become of it. */
export const SureButton = observer(function SureButton({
  of,
  label,
  onSave,
  wrong,
  failed,
  refused,
  lead = '',
  danger,
  accent,
  icon,
  kind,
  look = 'v2',
  ...ids
}: SureButtonProps) {
  const t = useTexts(formTexts)
  const { state, refusal } = of
  useBusy(state === 'saving')
  const app = useApp()
  // However the form is left: whoever entered it again would book it twice.
  useEffect(
    () => () => {
      if (!of.isCurrent || of.state !== 'unknown') return
      const { notKnownYet, comesBack, lookFirst } = app.get(Bhasha).of(formTexts)
      snack(`${notKnownYet} ${of.comesBack ? comesBack : lookFirst}`, { tone: 'warning', ms: 8000 })
    },
    [of, app],
  )
  // Each tap says it again, also in the same words.
  const [taps, setTaps] = useState(0)
  const save = () => {
    setTaps(taps + 1)
    return onSave?.()
  }
  // A form's own words would call it a failure, and he would enter it again.
  const own = refusal?.code === SENT_ELSEWHERE ? undefined : refusal && refused?.(refusal)
  const ofServer = refusal && !wrong && lead + (own ?? wordsOf(refusal, app.get(Bhasha), failed))
  const doubt = useDoubt(of, onSave && save)
  const trouble = doubt?.text ?? (ofServer || undefined)
  const earlier = of.hasLostEarlier && state === 'idle' ? `${t.lostEarlier} ${t.lookFirst}` : undefined
  return (
    <div className={styles.foot}>
      <FormError text={earlier} isOpen />
      <FormError key={taps} text={wrong} testId={ids.errorTestId} />
      <FormError text={trouble} isOpen={state === 'unknown'} testId={ids.errorTestId} />
      <Button
        look={look}
        label={doubt?.label ?? label}
        minHeight={54}
        danger={danger}
        accent={accent}
        icon={icon}
        kind={kind}
        busy={state === 'saving'}
        testId={ids.testId}
        onTap={doubt?.onTap ?? (state === 'saved' ? undefined : onSave && save)}
      />
      <WaysOut of={of} onSave={onSave && save} look={look} />
    </div>
  )
})

/** A `SureButton`, and another button beside it. */
export const SureRow = ({ children }: { children: ReactNode }) => <div className={styles.answers}>{children}</div>

function wordsOf(refusal: ApiResponse, bhasha: Bhasha, failed?: string): string {
  const t = bhasha.of(formTexts)
  const { mayHaveArrived, statusCode = 0, code } = refusal
  if (code === SENT_ELSEWHERE) return t.sentElsewhere
  if (!mayHaveArrived) return t.notSavedNoNetwork
  return statusCode < 500 ? failureText(bhasha, refusal, failed ?? t.notSaved) : (failed ?? t.notSaved)
}
