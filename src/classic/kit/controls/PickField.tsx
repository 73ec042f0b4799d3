import type { ComponentProps } from 'react'
import { PickField as AnyPickField } from '#kit/controls/PickField.tsx'

/** Opens a list to choose from, in the look of this interface. */
export const PickField = (props: ComponentProps<typeof AnyPickField>) => <AnyPickField look="older" {...props} />
