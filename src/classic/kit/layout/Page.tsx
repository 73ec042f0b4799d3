import type { ComponentProps } from 'react'
import { Page as AnyPage } from '#kit/layout/Page.tsx'

/** A screen in the look of this interface. */
export const Page = (props: ComponentProps<typeof AnyPage>) => <AnyPage look="older" {...props} />
