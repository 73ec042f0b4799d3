import type { ComponentProps } from 'react'
import { StateView as AnyStateView } from '#kit/layout/StateView.tsx'

/** What stands in place of content, in the look of this interface. */
export const StateView = (props: ComponentProps<typeof AnyStateView>) => <AnyStateView look="older" {...props} />
