/*
 * Asks for a number of bottles in a dialog and resolves to it, or to undefined when the user backs
 * out. The typed text stays as it is until the end, when readQuantity turns it into a number.
 */
import { useState } from 'react'
import { Button } from '#kit/controls/Button.tsx'
import { Field } from '#kit/controls/Field.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { DialogFrame } from '#kit/stack/DialogFrame.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'

/** How many bottles of a brand: from none to the most that there are. */
export function askQuantity(name: string, bottles: number, most: number): Promise<number | undefined> {
  const title = `बोतलें — ${name}`
  return pageStack.push<number>({
    as: 'dialog',
    shape: { label: title },
    content: (close) => <Quantity title={title} bottles={bottles} most={most} close={close} />,
  })
}

/** What is no whole number counts as none. */
export const readQuantity = (text: string, most: number): number =>
  /^\d+$/.test(text.trim()) ? Math.min(Number(text), most) : 0

interface Props {
  title: string
  bottles: number
  most: number
  /**
   * Called without a number it means cancelled, which is not the same as 0.
   */
  close: (quantity?: number) => void
}

function Quantity({ title, bottles, most, close }: Props) {
  // 0 starts as an empty field, so nothing has to be deleted before typing.
  const [typed, type] = useState(bottles ? `${bottles}` : '')
  // Shared by the enter key and the button. With a most of 24, "30" gives 24, while "2.5" and an
  // empty field give 0.
  const done = () => close(readQuantity(typed, most))
  return (
    <DialogFrame look="bv" title={title}>
      <Field
        label={title}
        isLabelHidden
        look="bv"
        keyboard="numeric"
        enterKey="done"
        autoFocus
        hint={`zyada se zyada ${most}`}
        value={typed}
        testId="bottles-field"
        onChange={type}
        onSubmit={done}
      />
      <SideBySide min={110}>
        <Button kind="text" look="bv" label="Rehne do" onTap={() => close()} />
        <Button look="bv" label="Theek" testId="bottles-done" onTap={done} />
      </SideBySide>
    </DialogFrame>
  )
}
