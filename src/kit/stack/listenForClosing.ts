import { pageStack } from './PageStack.ts'
import type { StackEntry } from './StackEntry.ts'

interface Watcher extends EventTarget {
  destroy(): void
}
declare const CloseWatcher: (new () => Watcher) | undefined

let answered = false

/** One gesture may reach several layers, when the browser has put them into one group. Only the top one takes it. */
function goBackOnce() {
  if (answered) return
  answered = true
  setTimeout(() => {
    answered = false
  })
  pageStack.back()
}

/** Hears Escape and the phone's back gesture. Call it before the dialog opens. */
export function listenForClosing(dialog: HTMLDialogElement, entry: StackEntry): () => void {
  const stop = new AbortController()
  const { signal } = stop
  const reopen = () => {
    if (entry.isOpen && !dialog.open) dialog.showModal()
  }
  // The dialog would close by itself, and nobody would get an answer. Fields for files send such events, too.
  const onCancel = (event: Event) => {
    if (event.target !== dialog) return
    event.preventDefault()
    if (typeof CloseWatcher === 'undefined') goBackOnce()
  }
  dialog.addEventListener('cancel', onCancel, { signal })
  dialog.addEventListener('close', reopen, { signal })

  if (typeof CloseWatcher !== 'undefined') {
    dialog.setAttribute('closedby', 'none')
    watch(CloseWatcher, entry, signal)
  }
  return () => stop.abort()
}

function watch(Watcher: new () => Watcher, entry: StackEntry, signal: AbortSignal) {
  const watcher = new Watcher()
  const destroy = () => watcher.destroy()
  signal.addEventListener('abort', destroy)
  watcher.addEventListener('close', () => {
    signal.removeEventListener('abort', destroy)
    goBackOnce()
    // Refused, or it was meant for the layer above: it must hear the next one.
    if (entry.isOpen) watch(Watcher, entry, signal)
  })
}
