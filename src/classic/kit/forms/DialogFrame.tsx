import type { ComponentProps } from 'react'
import { DialogFrame as AnyDialogFrame } from '#kit/stack/DialogFrame.tsx'

/** What a dialog stands on, in the look of this interface. */
export const DialogFrame = (props: ComponentProps<typeof AnyDialogFrame>) => <AnyDialogFrame look="older" {...props} />
