/*
 * Checks that the camera button takes the place of "Send" only after a pause, using a small parent
 * that keeps the text and a clock moved by hand.
 */
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { testClock } from '#platform/clock/testClock.ts'
import { SaleChatComposer } from './SaleChatComposer.tsx'

function Composer({ onCamera }: { onCamera: () => void }) {
  const [text, write] = useState('Ok')
  const camera = { label: 'Camera', onTap: onCamera }
  // Sending empties the text at once, which is what would bring the camera under the finger.
  const send = () => write('')
  return (
    <SaleChatComposer text={text} onWrite={write} hint="" sendLabel="Send" onSend={send} busy={false} camera={camera} />
  )
}

test('the second half of a double tap on "Send" doesn’t open the camera', async () => {
  const openCamera = vi.fn()
  const clock = testClock()
  testView(<Composer onCamera={openCamera} />, { clock })
  const send = page.getByRole('button', { name: 'Send' })
  await send.click()
  await expect.element(send).toBeDisabled()
  // Until the clock moves, "Send" stays there disabled and swallows a second tap.
  await clock.move(700)
  await page.getByRole('button', { name: 'Camera' }).click()
  expect(openCamera).toHaveBeenCalledOnce()
})
