/*
 * Turns the state of one loading node into what the user sees. `Fetched` is the way in: it takes
 * waiting, value and failure from `NodeData` and picks the skeleton, a full-size reason, a plain
 * failure view, or the children with a strip above them. The full view and the strip both get
 * their words from `SDUIMana.message` and their icon from one table, and every retry runs the
 * `load` of the same node.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { ForwardIcon, LockIcon, NoNetworkIcon, OfflineIcon } from '#kit/icons.ts'
import { LoadFailed } from '#kit/layout/LoadView.tsx'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './mana.module.css'
import type { NodeData } from './NodeData.ts'
import type { ManaKism, SDUIMana } from './SDUIMana.ts'
import { SDUIProvider } from './SDUIProvider.ts'

/**
 * `satisfies` makes a new `ManaKism` without an icon a compile error.
 */
const ICONS = {
  roleForbidden: LockIcon,
  tokenExpired: ForwardIcon,
  serverUnavailable: OfflineIcon,
  netNahiBinaNakal: NoNetworkIcon,
  netNahiPuraniNakal: NoNetworkIcon,
} satisfies Record<ManaKism, unknown>

interface ManaProps {
  mana: SDUIMana
  fallbackRole: string
  onRetry: () => unknown
}

/** Why there is nothing to show. */
export function SDUIManaPatti({ mana, fallbackRole, onRetry }: ManaProps) {
  const { tryAgain } = useTexts(commonTexts)
  const message = mana.message(fallbackRole, useApp().get(ServerClock).now())
  const Icon = ICONS[mana.kind]
  // The hooks above have to run before this return. The message is empty, for example, for an old
  // copy whose time is unknown.
  if (!message) return null
  return (
    <div className={styles.patti} role="status" data-testid="mana">
      <Icon width={40} />
      <p>{message}</p>
      <CustomButton kind="text" label={tryAgain} testId="mana-again" onTap={onRetry} />
    </div>
  )
}

interface FailureProps {
  mana: SDUIMana | undefined
  onRetry: () => unknown
}

/** The same in a line, beside what can still be shown. */
export const FailureStrip = observer(function FailureStrip({ mana, onRetry }: FailureProps) {
  const app = useApp()
  const t = useTexts(commonTexts)
  // The role matters only where the refusal named none. Without a mana, or with an empty message,
  // the general text below stands in.
  const message = mana?.message(app.get(SDUIProvider).role, app.get(ServerClock).now())
  const Icon = mana ? ICONS[mana.kind] : OfflineIcon
  return (
    <Strip tone="bad" icon={<Icon width={18} />} action={t.tryAgain} testId="mana-strip" onTap={onRetry}>
      {message || t.couldNotLoad}
    </Strip>
  )
})

interface FetchedProps {
  of: NodeData
  skeleton?: ReactNode
  children: (value: JsonObject) => ReactNode
}

/** What a node has loaded. What is old says so, and whatever has failed offers another try. */
export const Fetched = observer(function Fetched({ of, skeleton = <Waiting />, children }: FetchedProps) {
  const { role } = useApp().get(SDUIProvider)
  // `load` is passed on without its object, so it must work without `this`.
  const { value, hasFailed, mana, isWaiting, load } = of
  if (isWaiting) return skeleton
  // Both full-size views need a missing value: an older copy that was found is still shown, with
  // the strip above it.
  if (value === undefined && mana) return <SDUIManaPatti mana={mana} fallbackRole={role} onRetry={load} />
  if (value === undefined && hasFailed) return <LoadFailed failedTestId="node-failed" onRetry={load} />
  return (
    <>
      {hasFailed && <FailureStrip mana={mana} onRetry={load} />}
      {children(value ?? {})}
    </>
  )
})
