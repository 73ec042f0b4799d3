import type { ComponentProps } from 'react'
import { SureButton as AnySureButton } from '#kit/forms/SureForm.tsx'

/** Saves an entry, in the look of this interface. */
export const SureButton = (props: ComponentProps<typeof AnySureButton>) => <AnySureButton look="older" {...props} />
