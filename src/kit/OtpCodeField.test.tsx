/*
 * Checks which digits a code field keeps, first in the formatter alone, then in a browser with
 * real keys and clicks. Every key there acts on the selection that the step before has left, so
 * the steps of a test can't change places.
 */
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { OtpCodeField } from './OtpCodeField.tsx'
import { OtpOverflowFormatter } from './OtpOverflowFormatter.ts'
import { testView } from './testView.tsx'

/**
 * Keeps the value as a form would: the field compares each change with the value it was last
 * given.
 */
function Code({ onCompleted }: { onCompleted: (code: string) => void }) {
  const [code, setCode] = useState('')
  return <OtpCodeField label="Code" value={code} onChange={setCode} onCompleted={onCompleted} testId="code" />
}

// Ten unbroken digits hold no run of exactly six, so the last six count.
test.each([
  ['12', '123', '123'],
  ['123456', '1234567', '123456'],
  ['', '1234567890', '567890'],
  ['', 'Your code is 482913. Brevanto', '482913'],
  ['', '482913 is your code. It is valid for 10 minutes', '482913'],
  ['12', '12a', '12'],
  // Typed on a Hindi keyboard.
  ['12', '12३', '123'],
])('from "%s" to "%s" a field keeps "%s"', (before, after, kept) => {
  expect(OtpOverflowFormatter(before, after)).toBe(kept)
})

test('digits are typed, corrected box by box, and reported once the last one stands', async () => {
  const completed = vi.fn()
  const { place } = testView(<Code onCompleted={completed} />)
  const field = page.getByLabelText('Code')
  const boxes = () => [...place.querySelectorAll('[data-testid=code] span:not(:empty)')].map((box) => box.textContent)
  await userEvent.click(field)
  await userEvent.keyboard('12345')
  expect(completed).not.toHaveBeenCalled()
  await userEvent.keyboard('67')
  // The 7 is a key too many: the formatter gives back 123456, which equals the value, and the
  // field stops there.
  expect(completed).toHaveBeenCalledExactlyOnceWith('123456')
  // The second box: its digit gives way to the next key, then the third one's.
  await userEvent.click(field, { position: { x: field.element().clientWidth / 4, y: 20 } })
  await userEvent.keyboard('9876')
  // Each key replaces the selected digit and selects the next, so 123456 has become 198766. The
  // cursor is still inside, hence no report.
  expect(boxes()).toEqual(['1', '9', '8', '7', '6', '6'])
  expect(completed).toHaveBeenCalledOnce()
  await userEvent.keyboard('5')
  expect(completed).toHaveBeenLastCalledWith('198765')
})

test('a code that is pasted over a wrong one takes its place, wherever the cursor stands', async () => {
  const completed = vi.fn()
  testView(<Code onCompleted={completed} />)
  const field = page.getByLabelText('Code')
  await userEvent.fill(field, '000000')
  await userEvent.click(field, { position: { x: 5, y: 20 } })
  // Goes in as one change: 48291000000 with the cursor at 6. Cut there it is 482910; its last six
  // digits would be the old zeros.
  document.execCommand('insertText', false, '482910')
  expect(completed).toHaveBeenLastCalledWith('482910')
})
