import type { ComponentProps } from 'react'
import { Page } from './Page.tsx'
import { V2Header } from './TopBar.tsx'

type Props = Omit<ComponentProps<typeof Page>, 'look'> & Partial<ComponentProps<typeof V2Header>>

/** A newer screen. With a `title`, empty or not, it has the usual bar; `top` brings another one. */
export function V2Page(props: Props) {
  const { title, subtitle, onBack, actions, backTestId, ...page } = props
  const bar = 'title' in props && <V2Header {...{ title, subtitle, onBack, actions, backTestId }} />
  return <Page look="v2" top={bar} {...page} />
}
