import { useState } from 'react'
import { withoutGrouping } from '#core/money/typedAmount.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Field, type FieldProps } from '#kit/controls/Field.tsx'
import { withDecimals } from '#kit/controls/typedText.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { DialogFrame } from '#kit/stack/DialogFrame.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { kitTexts } from '../texts/index.ts'

interface Asked {
  readonly title: string
  readonly hint?: string | undefined
  /** The field's is "…-field", the button's "…-done". */
  readonly testId: string
}

interface AskedNumber extends Asked {
  readonly value: number | undefined
  /** With paise. exact: a bottle's share of a case has more digits, and without them no sum comes out. */
  readonly isDecimal?: boolean | 'exact'
  readonly most?: number
}

/** One line, for the chat-first screens. undefined: he leaves it as it was. */
export const askText = (asked: Asked & { readonly value: string }): Promise<string | undefined> => ask(asked)

/** undefined: he leaves it as it was. An empty field is 0. */
export async function askNumber({ value, ...asked }: AskedNumber): Promise<number | undefined> {
  const typed = await askFigure({ ...asked, value: value || undefined })
  return typed === 'none' ? 0 : typed
}

/** For what may be 0, and differs from what nobody has said. none: the field is empty. */
export async function askFigure({
  value,
  isDecimal,
  most,
  ...asked
}: AskedNumber): Promise<number | 'none' | undefined> {
  const paise = value?.toFixed(2)
  const isExact = isDecimal === 'exact' && value !== Number(paise)
  const shown = value === undefined || Number.isInteger(value) || isExact ? `${value ?? ''}` : paise!
  const filter = isDecimal === 'exact' ? exactFigure : 'decimal2'
  const kind = isDecimal
    ? ({ keyboard: 'decimal', filter } as const)
    : ({ keyboard: 'numeric', filter: 'whole' } as const)
  const typed = await ask({ ...asked, value: shown, ...kind, isNumber: true })
  if (typed === undefined) return undefined
  return typed.trim() === '' ? 'none' : readNumber(typed, most)
}

const exactFigure = (text: string): string | undefined => withDecimals(text, 6)

/** An empty field is 0; nothing for what is no number. */
export function readNumber(text: string, most = Number.POSITIVE_INFINITY): number | undefined {
  const plain = withoutGrouping(text.trim())
  return /^(\d+\.?\d*|\.\d+)?$/.test(plain) ? Math.min(Number(plain), most) : undefined
}

interface Question extends Asked, Pick<FieldProps, 'keyboard' | 'filter'> {
  readonly value: string
  readonly isNumber?: boolean
}

const ask = (question: Question): Promise<string | undefined> =>
  pageStack.push<string>({
    as: 'dialog',
    shape: { label: question.title },
    content: (close) => <Typed {...question} close={close} />,
  })

function Typed({ title, value, isNumber, testId, close, ...field }: Question & { close: (typed?: string) => void }) {
  const t = useTexts(kitTexts)
  const { validAmount } = useTexts(dayReportTexts)
  const [typed, type] = useState(value)
  // Not from the first key on: "1," may become "1,250".
  const [isAsked, setAsked] = useState(false)
  const isWrong = isNumber && readNumber(typed) === undefined
  const done = () => (isWrong ? setAsked(true) : close(typed))
  return (
    <DialogFrame look="bv" title={title}>
      <Field
        {...field}
        label={title}
        isLabelHidden
        look="bv"
        enterKey="done"
        autoFocus
        value={typed}
        error={isAsked && isWrong ? validAmount : undefined}
        testId={`${testId}-field`}
        onChange={type}
        onSubmit={done}
      />
      <SideBySide min={110}>
        <Button kind="text" look="bv" label={t.leaveIt} onTap={close} />
        <Button look="bv" label={t.fine} testId={`${testId}-done`} onTap={done} />
      </SideBySide>
    </DialogFrame>
  )
}
