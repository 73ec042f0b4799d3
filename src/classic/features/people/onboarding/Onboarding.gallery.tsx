/*
 * Shows the card of first steps, the guide to the first bill and the question about a new shop on
 * one page, with fixed answers instead of real reads. The chips switch the card between two states
 * of its shop, and what the card would open only appears as a snack. The button opens the real
 * question and shows its answer, or "Later" when there is none.
 */
import { useState } from 'react'
import { Button } from '#kit/controls/Button.tsx'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { PehlaBillGuide, ShuruatCard } from '#unopened/people/onboarding/screens.ts'
import type { SetupReads } from '#unopened/people/onboarding/setupSteps.ts'
import { shopSetupScreen } from './screens.ts'

/** A shop whose last missing step is its stock, which the desk is checking. */
const readsOf = (isComplete: boolean): SetupReads => ({
  productCount: async () => 42,
  userCount: async () => 3,
  bankCount: async () => 1,
  approvedSales: async () => ({ records: [{}] }),
  // The only read that differs between the two chips: "three" gives 'submitted' and "four" gives
  // 'applied'.
  stockStatus: async () => (isComplete ? 'applied' : 'submitted'),
})

export default function OnboardingGallery() {
  // Also the card's key and the end of its shop id, so another chip mounts a new card that starts
  // without what the former one had read.
  const [state, setState] = useState<'three' | 'four'>('three')
  const [hasGuide, setGuide] = useState(true)
  return (
    <main style={{ display: 'grid', gap: 16, padding: 16 }}>
      <ChoiceChips
        items={[
          { value: 'three', label: 'Three steps done', testId: 'steps-three' },
          { value: 'four', label: 'All four', testId: 'steps-four' },
        ]}
        value={state}
        onPick={setState}
      />
      <ShuruatCard
        key={state}
        userRole="owner"
        shopId={`gallery-${state}`}
        refreshKey={0}
        reads={readsOf(state === 'four')}
        openPlace={async (address) => snack(address)}
        openShopChat={(shopId) => snack(shopId)}
      />
      {hasGuide && <PehlaBillGuide onOk={() => setGuide(false)} />}
      <Button
        label="The first shop"
        testId="shop-setup"
        onTap={async () => snack((await open(shopSetupScreen)) ?? 'Later')}
      />
    </main>
  )
}
