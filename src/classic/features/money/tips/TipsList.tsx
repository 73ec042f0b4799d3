/*
 * Shows a loaded list with the same red warning on failure and the same card when it is empty, so
 * that callers supply just the words, the icon and the way to draw the items. `LoadView` picks
 * which of these is seen.
 */
import { observer } from 'mobx-react-lite'
import type { ComponentType, ReactNode, SVGProps } from 'react'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import type { Load } from '#core/async/Load.ts'
import { WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'

interface Props<T> {
  of: Load<readonly T[]>
  notLoaded: string
  failedTestId: string
  /** What an empty list says. */
  none: { readonly Icon: ComponentType<SVGProps<SVGSVGElement>>; readonly title: string; readonly text?: string }
  /**
   * Gets the whole list at once, so the caller decides how much of it to draw: the pools tab maps
   * all of it, the overview cuts it.
   */
  children: (all: readonly T[]) => ReactNode
}

function TipsListOf<T>({ of, notLoaded, failedTestId, none, children }: Props<T>) {
  const { Icon, title, text } = none
  return (
    <LoadView
      of={of}
      failed={notLoaded}
      saysWhy
      icon={<WarningIcon width={40} color="var(--red-live)" />}
      failedTestId={failedTestId}
      empty={
        <Card>
          <StateView icon={<Icon width={48} />} title={title} text={text} />
        </Card>
      }
    >
      {children}
    </LoadView>
  )
}

/** Tips, their pools or their payouts. */
// `observer` forgets what T is.
export const TipsList = observer(TipsListOf) as typeof TipsListOf
