import { observer } from 'mobx-react-lite'
import { asWhole } from '#core/json/convert.ts'
import type { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Field } from '#kit/controls/Field.tsx'
import styles from './rows.module.css'

interface Words {
  readonly count: string
  readonly correctAsItIs: string
  readonly makeItValue: (value: string) => string
}

interface Props {
  sheet: CheckedSheet
  id: string
  /** As it was read. */
  ginti: number
  /** So many can't have been sold. */
  isTooMuch: boolean
  words: Words
  look: 'v2' | 'older'
  onCount: (row: string, quantity: number) => unknown
}

/** For a row without a suggested count: type the right one, or keep what was read. */
export const BinaSujhaav = observer(function BinaSujhaav({ sheet, id, ginti, isTooMuch, ...props }: Props) {
  const { words, look, onCount } = props
  // What nobody has touched follows the row: else an old count would be sent back.
  const text = sheet.typed.get(id) ?? String(ginti)
  const chosen = asWhole(text) ?? ginti
  const send = isTooMuch && chosen === ginti ? undefined : () => onCount(id, chosen)
  return (
    <div className={styles.typed}>
      <Field
        look={look}
        label={words.count}
        value={text}
        keyboard="numeric"
        filter="whole"
        maxLength={6}
        enterKey="done"
        testId={`parcha-khana-${id}`}
        onChange={(typed) => sheet.type(id, typed)}
        onSubmit={send}
      />
      <Button
        look={look}
        kind="outlined"
        minHeight={44}
        fontSize={15.5}
        label={chosen === ginti && !isTooMuch ? words.correctAsItIs : words.makeItValue(String(chosen))}
        testId={`parcha-waisa-${id}`}
        onTap={send}
      />
    </div>
  )
})
