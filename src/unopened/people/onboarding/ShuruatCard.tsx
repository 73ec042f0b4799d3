/*
 * Draws the setup checklist of one shop, for roles that run the shop. The outer component settles
 * role and shop, and the inner one keeps a ShuruatCardState that reads which steps are done. Each
 * open step leads to its page, and the steps are read again when the user comes back; the sale
 * step opens the shop's chat instead.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import styles from '#classic/features/people/onboarding/onboarding.module.css'
import { runsTheShop } from '#core/access/permissions.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { SetupChecklist } from '#kit/checklist/SetupChecklist.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { CheckCircleIcon, EmptyCircleIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { useApp } from '#l10n/useApp.ts'
import type { ShuruatCardProps } from '#unopened/people/onboarding/screens.ts'
import { ShuruatCardState } from './ShuruatCardState.ts'
import { type SetupKadam, setupKadam } from './setupSteps.ts'

const LABELS: Readonly<Record<SetupKadam, string>> = {
  stock: 'शुरुआती स्टॉक दर्ज करें',
  team: 'टीम जोड़ो',
  bank: 'bank खाता जोड़ो',
  bikri: 'पहली बिक्री',
}

export default observer(function ShuruatCard(props: ShuruatCardProps) {
  const app = useApp()
  // A blank text counts as not given, here and for the shop below, which is why these use || and
  // not ??.
  const role = props.userRole?.trim() || app.get(AuthProvider).user?.role
  const shopId = props.shopId?.trim() || app.get(ShopSelectionProvider).selectedShop?.id || ''
  // Another shop, or news from outside: nothing of what was known counts any more.
  return runsTheShop(role) ? <Card key={`${shopId} ${props.refreshKey}`} {...props} shopId={shopId} /> : null
})

/**
 * The key given above mounts this anew for another shop or refreshKey, which is what replaces the
 * state.
 */
const Card = observer(function Card({ shopId, reads, openPlace, openShopChat }: ShuruatCardProps & { shopId: string }) {
  const app = useApp()
  // Built once per mount, so a changed reads alone has no effect until the key changes.
  const [card] = useState(() => new ShuruatCardState(app, shopId, reads))
  useEffect(() => void card.reloadSetupState(), [card])
  const { done, hidden, isComplete } = card
  // Draws nothing until the first answer is there, so a finished shop doesn't see its steps flash
  // up as open.
  if (hidden || !done) return null
  const go = async (kadam: SetupKadam) => {
    // The chat isn't awaited and nothing is read again afterwards; a first sale shows up with the
    // next reload.
    if (kadam === 'bikri') return openShopChat(card.shopId)
    const place = card.placeOf(kadam)
    if (!place) return
    await openPlace(place)
    // The page may have finished the step, so the ticks are read anew.
    await card.reloadSetupState()
  }
  return (
    <SetupChecklist
      id="shuruat-card"
      testId={isComplete ? 'shuruat-card-chhota' : 'shuruat-card'}
      title="शुरुआत की सूची"
      trailing={<span className={styles.count}>{`${done.size}/${setupKadam.length}`}</span>}
      onDismiss={isComplete ? card.hatao : undefined}
      entries={setupKadam.map((kadam) => {
        const isDone = done.has(kadam)
        // With the status "submitted" the stock row has an open circle and the tag, but neither
        // chevron nor tap, even if the shop already has products.
        const isChecked = kadam === 'stock' && !isDone && card.stockJaanch === 'parkhiKePaas'
        const onTap = isDone || isChecked ? undefined : () => go(kadam)
        return { name: kadam, done: isDone, row: stepRow({ kadam, isDone, isChecked, onTap }) }
      })}
    />
  )
})

interface Step {
  kadam: SetupKadam
  isDone: boolean
  /** The desk has it. */
  isChecked: boolean
  /**
   * Undefined also takes the chevron away.
   */
  onTap: (() => unknown) | undefined
}

function stepRow({ kadam, isDone, isChecked, onTap }: Step) {
  const Icon = isDone ? CheckCircleIcon : EmptyCircleIcon
  return (
    <Row
      look="bv"
      testId={`shuruat-kadam-${kadam}`}
      lead={<Icon className={styles.step} data-done={isDone || undefined} />}
      title={<span className={isDone ? styles.done : styles.open}>{LABELS[kadam]}</span>}
      trail={isChecked && <Tag tone="warn" label="हमारी टीम जाँच रही है" testId="shuruat-stock-parkhi" />}
      chevron={onTap !== undefined}
      onTap={onTap}
    />
  )
}
