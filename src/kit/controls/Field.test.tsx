/*
 * Tests the fields with real keys, pastes and taps: which text they take, where the cursor stays,
 * where Enter leads, and what is read aloud. `Amount` and `Count` hold the value in state, as a
 * form would, so each change goes through the filter and comes back as the new value. Pastes are
 * made with `insertText` over a selection, which changes the field in one step, unlike typing key
 * by key.
 */
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { CountInput } from './CountInput.tsx'
import { AmountField, V2Field } from './Field.tsx'
import { V2SearchField } from './SearchField.tsx'

function Amount() {
  const [amount, setAmount] = useState('1234')
  return <AmountField label="Amount" value={amount} onChange={setAmount} />
}

test('a text with more than one figure isn’t taken, and what stood in the field stays', async () => {
  testView(<Amount />)
  const field = page.getByRole('textbox', { name: 'Amount' })
  await userEvent.click(field)
  // Each of these would give a wrong amount if only its digits were kept: '178-179' would become
  // 178179.
  for (const pasted of ['1e5', '-5', '178-179', '0.1+0.2', '500 50']) {
    ;(field.element() as HTMLInputElement).select()
    document.execCommand('insertText', false, pasted)
    await expect.element(field).toHaveValue('1234')
  }
  // It can only give '1234.5' if the refused paste left the cursor at the end and nothing
  // selected; over a selection it would replace the figure.
  await userEvent.keyboard('.5')
  await expect.element(field).toHaveValue('1234.5')
})

test('a letter typed inside an amount changes neither it nor the place of the cursor', async () => {
  testView(<Amount />)
  const field = page.getByRole('textbox', { name: 'Amount' })
  await userEvent.click(field)
  const input = field.element() as HTMLInputElement
  // The cursor stands between 2 and 3. The x is refused, then ".5" makes 12.534, which two
  // decimals cut to 12.53; the cursor is behind the 5, at place 4.
  input.setSelectionRange(2, 2)
  await userEvent.keyboard('x.5')
  await expect.element(field).toHaveValue('12.53')
  expect(input.selectionStart).toBe(4)
})

test('Enter leads to the next field of the page, and the key says so as long as there is one', async () => {
  const onSubmit = vi.fn()
  testView(
    <>
      <V2Field label="Cash" value="" onChange={() => {}} />
      <V2Field label="Locked" value="" />
      <CountInput aria-label="Bottles" value="" onType={() => {}} />
      <V2Field label="Note" lines={2} value="" onChange={() => {}} />
      <V2Field label="Last" value="" onChange={() => {}} />
      <V2Field label="Code" value="" onChange={() => {}} onSubmit={onSubmit} />
    </>,
  )
  const field = (name: string) => page.getByRole('textbox', { name })
  await userEvent.click(field('Cash'))
  await expect.element(field('Cash')).toHaveAttribute('enterkeyhint', 'next')
  // "Locked" has no `onChange` and is therefore read-only, so Enter has to pass over it to
  // "Bottles".
  await userEvent.keyboard('{Enter}')
  await expect.element(field('Bottles')).toHaveAttribute('enterkeyhint', 'next')
  await userEvent.keyboard('{Enter}')
  await expect.element(field('Note')).toHaveFocus()
  // "Note" has two lines, where Enter doesn't lead on, so the test goes to "Last" by a tap.
  await userEvent.click(field('Last'))
  // The first Enter moves from "Last" to "Code"; the second meets the `onSubmit` there and leaves
  // the focus where it is.
  await userEvent.keyboard('{Enter}{Enter}')
  await expect.element(field('Code')).toHaveFocus()
  expect(onSubmit).toHaveBeenCalledTimes(1)
})

function Count() {
  const [count, setCount] = useState('')
  return <V2Field label="Count" keyboard="numeric" filter="whole" maxLength={6} value={count} onChange={setCount} />
}

test('a pasted amount is cut to its figure, and not to the length of the field', async () => {
  testView(<Count />)
  const field = page.getByRole('textbox', { name: 'Count' })
  // The figure has to be read before the length is cut: the first six characters of '₹ 1,250.50'
  // are '₹ 1,25', which would leave 125. Only '1234567' really has a digit too many.
  for (const [pasted, left] of [
    ['₹ 1,250.50', '1250'],
    ['123456', '123456'],
    ['1234567', '123456'],
  ]) {
    await userEvent.click(field)
    ;(field.element() as HTMLInputElement).select()
    document.execCommand('insertText', false, pasted)
    await expect.element(field).toHaveValue(left)
  }
  // A full field takes no further digit, and pushes none out.
  ;(field.element() as HTMLInputElement).setSelectionRange(2, 2)
  await userEvent.keyboard('9')
  await expect.element(field).toHaveValue('123456')
  await userEvent.keyboard('{Backspace}')
  await expect.element(field).toHaveValue('12456')
})

test.each([
  ['12.50', '12'],
  ['१२.५', '12'],
  ['0.5', '0'],
  ['1,250', '1250'],
  ['12,5', '12'],
  ['1,25,000', '125000'],
  ['12,5{Backspace}5', '15'],
  ['12.5{Backspace}5', '15'],
  ['12.5{ArrowLeft}3', '132'],
  ['5.{Home}5', '55'],
  ['12.{Home}5{End}6', '5126'],
  ['1.5{Control>}a{/Control}15', '15'],
  ['12.{Tab}{Shift>}{Tab}{/Shift}{End}5', '125'],
])('of "%s", typed key by key into a count, %s stays: no digit jumps over a dot or comma', async (keys, left) => {
  // A dot holds back the digits typed right behind it, until the user deletes, moves the cursor or
  // leaves the field. In '12.5{Backspace}5' the field shows 12, Backspace leaves 1, and the last 5
  // counts again: 15. A comma may also part thousands, so '1,250' gives 1250 but '12,5' only 12.
  testView(<Count />)
  const field = page.getByRole('textbox', { name: 'Count' })
  await userEvent.click(field)
  await userEvent.keyboard(keys)
  await expect.element(field).toHaveValue(left)
})

test('a tap on the sign in front is a tap on the field', async () => {
  testView(<Amount />)
  // The sign stands in a label that points to the input, so the browser passes the tap on.
  await userEvent.click(page.getByText('₹'))
  await expect.element(page.getByRole('textbox', { name: 'Amount', exact: true })).toHaveFocus()
})

test('an error is read with its field; the keyboard acts on it', async () => {
  const submit = vi.fn()
  const { redraw } = testView(<V2Field label="Name" value="A" onChange={() => {}} onSubmit={submit} />)
  const field = page.getByRole('textbox', { name: 'Name' })
  await userEvent.click(field)
  await userEvent.keyboard('{Enter}')
  expect(submit).toHaveBeenCalledOnce()
  // Drawn again in the same place, the field is still the same input, now with an alert that also
  // describes it.
  redraw(<V2Field label="Name" value="A" onChange={() => {}} error="Too short" />)
  await expect.element(page.getByRole('alert')).toHaveTextContent('Too short')
  await expect.element(field).toHaveAccessibleDescription('Too short')
})

test('the search field reports the whole text, and "" when it is cleared', async () => {
  const heard = vi.fn()
  testView(<V2SearchField hint="Search" testId="khoj" onChange={heard} />)
  const clear = page.getByRole('button', { name: 'Clear search' })
  expect(clear.query()).toBeNull()
  await userEvent.type(page.getByTestId('khoj'), 'ru')
  await userEvent.click(clear)
  // The whole list is compared, so a second report on clearing, or a further argument, would fail
  // here.
  expect(heard.mock.calls).toEqual([['r'], ['ru'], ['']])
  expect(clear.query()).toBeNull()
  await expect.element(page.getByTestId('khoj')).toHaveFocus()
})
