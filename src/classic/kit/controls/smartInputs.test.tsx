/*
 * Drives the phone and email fields in a browser through small stateful parents, since the fields
 * show the value they are handed. The availability tests move a test clock by 800 ms to get past
 * the pause before a check, and hold or reject the promise to decide when and how an answer comes.
 * Spies record which full numbers and addresses reach the parent or the check.
 */
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { testClock } from '#platform/clock/testClock.ts'
import { SmartEmailInput } from './SmartEmailInput.tsx'
import { SmartPhoneInput, type ValidationResult } from './SmartPhoneInput.tsx'

type Check = (full: string) => Promise<ValidationResult>

/**
 * Keeps the number as a real parent would. The spread leaves onCheckAvailability out altogether
 * when no check is given.
 */
function Phone({ check, heard, start = '' }: { check?: Check; heard?: (full: string) => void; start?: string }) {
  const [number, setNumber] = useState(start)
  const change = (full: string) => {
    setNumber(full)
    heard?.(full)
  }
  return (
    <SmartPhoneInput value={number} onChange={change} {...(check && { onCheckAvailability: check })} testId="phone" />
  )
}

test('a digit changed while the check runs and changed back: the right answer, one call for each number', async () => {
  const clock = testClock()
  const answers = new Map<string, (answer: ValidationResult) => void>()
  // Each promise stays open with its resolver stored under the number, so the test can answer in
  // any order.
  const check = vi.fn((full: string) => new Promise<ValidationResult>((answer) => answers.set(full, answer)))
  testView(<Phone check={check} />, { clock })
  await userEvent.type(page.getByTestId('phone'), '9876543210')
  await clock.move(800)
  // The first number has been asked about by now and has no answer yet; ...3211 becomes the second
  // question.
  await userEvent.keyboard('{Backspace}1')
  await clock.move(800)
  await userEvent.keyboard('{Backspace}0')
  // This late answer belongs to a number that no longer stands in the field, so "Taken" must not
  // appear and the field goes on checking.
  answers.get('+919876543211')?.({ available: false, message: 'Taken' })
  await clock.move(800)
  await expect.element(page.getByText('Checking availability...')).toBeVisible()
  // The first call's answer still counts for the restored number, which is why no third call is
  // expected.
  answers.get('+919876543210')?.({ available: true, message: '' })
  await expect.element(page.getByText('Phone number available')).toBeVisible()
  expect(check.mock.calls).toEqual([['+919876543210'], ['+919876543211']])
})

test('a number typed with its 91 is the one that follows', async () => {
  const heard = vi.fn()
  testView(<Phone heard={heard} />)
  // By nationalDigits, 9198765432 has ten digits and keeps its 91. The next digit makes eleven,
  // the code falls away and 987654321 is left for the final 0.
  await userEvent.type(page.getByTestId('phone'), '919876543210')
  expect(heard).toHaveBeenLastCalledWith('+919876543210')
})

test('without a network it says so, and typing on clears it', async () => {
  const clock = testClock()
  testView(<Phone check={() => Promise.reject(new Error('offline'))} start="9876543210" />, { clock })
  // Already visible before the clock moves: the pause counts as checking.
  await expect.element(page.getByText('Checking availability...')).toBeVisible()
  await clock.move(800)
  await expect.element(page.getByText('Network error - please try again')).toBeVisible()
  await userEvent.click(page.getByTestId('phone'))
  await userEvent.keyboard('{Backspace}')
  await expect.element(page.getByText('Example: +91 98765 43210')).toBeVisible()
})

test('a digit is mended in its place; another country takes the number over', async () => {
  const heard = vi.fn()
  testView(<Phone heard={heard} start="+919876543210" />)
  const phone = page.getByTestId('phone')
  await userEvent.click(phone)
  const input = phone.element() as HTMLInputElement
  // In "98765 43210" position 8 is just behind the 3, so Backspace and 9 give "98765 49210" with
  // the caret back at 8.
  input.setSelectionRange(8, 8)
  await userEvent.keyboard('{Backspace}9')
  await expect.element(phone).toHaveValue('98765 49210')
  expect(input.selectionStart).toBe(8)
  await userEvent.click(page.getByRole('button', { name: 'Select Country: India +91' }))
  await userEvent.click(page.getByRole('button', { name: /UK/ }))
  // The ten digits stay and are only grouped anew, as XXXX XXXXXX.
  await expect.element(phone).toHaveValue('9876 549210')
  expect(heard).toHaveBeenLastCalledWith('+449876549210')
  await userEvent.clear(phone)
  expect(heard).toHaveBeenLastCalledWith('')
  await expect.element(page.getByRole('button', { name: 'Select Country: UK +44' })).toBeVisible()
})

function Email({ check }: { check: (address: string) => Promise<{ isValid: true; isAvailable: true; message: '' }> }) {
  const [address, setAddress] = useState('')
  return <SmartEmailInput value={address} onChange={setAddress} onCheckAvailability={check} testId="email" />
}

test('an address is asked about once, whatever its letter case', async () => {
  const clock = testClock()
  // "as const" keeps the literal types that Email's check asks for.
  const check = vi.fn(async () => ({ isValid: true, isAvailable: true, message: '' }) as const)
  testView(<Email check={check} />, { clock })
  const email = page.getByTestId('email')
  // The first is asked about without its spaces, the second is incomplete and not asked about, and
  // the third differs from the first only in case, so its answer is reused.
  for (const address of [' ram@wines.in ', 'ram@wines', 'RAM@wines.in']) {
    await userEvent.fill(email, address)
    await clock.move(800)
  }
  await expect.element(page.getByText('Email available')).toBeVisible()
  expect(check.mock.calls).toEqual([['ram@wines.in']])
})
