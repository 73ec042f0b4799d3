import { pageStack } from './PageStack.ts'
import type { StackEntry } from './StackEntry.ts'

let heard = false

/**
 * Hears Escape and the phone's back gesture, which the browser tells an open dialog as its wish to close.
 * It may join dialogs that opened by themselves, and then tells them all at once: only the top one takes it.
 */
export function listenForClosing(dialog: HTMLDialogElement, entry: StackEntry): () => void {
  const stop = new AbortController()
  const { signal } = stop
  const goBack = () => {
    if (heard) return
    heard = true
    setTimeout(() => {
      heard = false
    })
    pageStack.back()
  }
  dialog.addEventListener(
    'cancel',
    (event) => {
      // Fields for files send such events, too.
      if (event.target !== dialog) return
      event.preventDefault()
      goBack()
    },
    { signal },
  )
  // Without a touch since it opened, the browser closes the dialog and doesn't ask.
  dialog.addEventListener(
    'close',
    () => {
      if (dialog.open) return
      goBack()
      if (entry.isOpen) pageStack.showAgain(entry)
    },
    { signal },
  )
  return () => stop.abort()
}
