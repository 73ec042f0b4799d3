import { type ReactNode, useLayoutEffect, useRef } from 'react'

interface Props {
  className: string | undefined
  children: ReactNode
}

/** Stands over everything, open sheets and dialogs too. Only the app takes it away, no gesture and no change of page. */
export function Cover({ className, children }: Props) {
  const place = useRef<HTMLDialogElement>(null)
  useLayoutEffect(() => {
    const dialog = place.current!
    // The browser grants a page one refusal of the back gesture, then it closes the dialog all the same.
    const reopen = () => dialog.showModal()
    dialog.showModal()
    // Else its first button looks as if it were being pressed.
    dialog.focus()
    dialog.addEventListener('close', reopen)
    return () => {
      dialog.removeEventListener('close', reopen)
      dialog.close()
    }
  }, [])
  return (
    <dialog ref={place} tabIndex={-1} className={className} onCancel={(event) => event.preventDefault()}>
      {children}
    </dialog>
  )
}
