import type { RootOptions } from 'react-dom/client'
import { errorListeners } from './slots.ts'

function tell(error: unknown, caughtIn: 'page' | 'view') {
  for (const listener of errorListeners) {
    try {
      listener(error, caughtIn)
    } catch {
      // An error about an error would come here again, without end.
    }
  }
}

/** Errors that no code has caught. The browser itself writes them to its console. */
export function listenForErrors() {
  addEventListener('error', ({ error, message }) => tell(error ?? message, 'page'))
  addEventListener('unhandledrejection', ({ reason }) => tell(reason, 'page'))
}

/** Errors of views: `CatchFaults` puts a way out in the place of the broken one. */
export const viewErrors: RootOptions = {
  onCaughtError: (error) => {
    console.error(error)
    tell(error, 'view')
  },
}
