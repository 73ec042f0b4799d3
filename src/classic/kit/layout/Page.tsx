import type { ComponentProps } from 'react'
import { Page as AnyPage } from '#kit/layout/Page.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'

type Props = ComponentProps<typeof AnyPage> & Partial<ComponentProps<typeof CustomAppBar>>

/** A screen in the look of this interface. With a `title`, empty or not, it has the usual bar; `top` brings another one. */
export function Page(props: Props) {
  const { title, subtitle, onBack, actions, below, backTestId, ...page } = props
  const bar = 'title' in props && <CustomAppBar {...{ title, subtitle, onBack, actions, below, backTestId }} />
  return <AnyPage look="older" top={bar} {...page} />
}
