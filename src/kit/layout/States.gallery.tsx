/*
 * Shows one empty, failed or waiting view at a time inside a real `Page`, picked by its name from
 * the chips at the top. The table `states` feeds both the chips and the content, so an entry added
 * there can be picked without further wiring. Pulling the page runs a pretended refresh, and the
 * button at the foot counts those that have ended.
 */
import { useState } from 'react'
import { Button } from '../controls/Button.tsx'
import { ChoiceChips } from '../controls/ChoiceChips.tsx'
import { NothingFoundIcon, StockIcon } from '../icons.ts'
import { snack } from '../stack/snack.ts'
import { Waiting } from '../stack/Waiting.tsx'
import { Page } from './Page.tsx'
import { BvKankaal, CardSkeleton, ChatListSkeleton, ProductGridSkeleton, SkeletonList } from './Skeleton.tsx'
import {
  BvKhali,
  EmptyListState,
  EmptyStateWidget,
  Khali,
  ModernEmptyState,
  ModernRetryWidget,
  StateView,
} from './StateView.tsx'

/**
 * Long on purpose: it shows how each view wraps its text beside a short title.
 */
const LONG = 'इस समय में कोई बिक्री दर्ज नहीं हुई है। दूसरी तारीख़ चुनें या नया पन्ना भेजें।'
const go = () => {}

const states = {
  StateView: <StateView icon={<StockIcon width={48} />} title="कुछ नहीं मिला" text={LONG} />,
  ModernEmptyState: (
    <ModernEmptyState
      kind="noResults"
      icon={<NothingFoundIcon />}
      title="No brands found"
      text={LONG}
      action={{ label: 'Clear the search', onTap: go }}
    />
  ),
  EmptyListState: <EmptyListState icon={<StockIcon />} title="No suppliers yet" message={LONG} onAdd={go} />,
  ModernRetryWidget: <ModernRetryWidget title="Couldn't load the sales" subtitle={LONG} onRetry={go} />,
  EmptyStateWidget: <EmptyStateWidget title="No shops" message={LONG} />,
  BvKhali: (
    <BvKhali
      icon={<StockIcon width={40} />}
      message={LONG}
      action={{ label: 'पन्ना भेजें', onTap: go }}
      action2={{ label: 'दूसरी तारीख़', onTap: go }}
    />
  ),
  Khali: <Khali message={LONG} onRetry={go} />,
  Waiting: <Waiting />,
  CardSkeleton: <SkeletonList row={<CardSkeleton height={140} />} />,
  ProductGridSkeleton: <ProductGridSkeleton />,
  BvKankaal: <BvKankaal rows={5} />,
  ChatListSkeleton: <ChatListSkeleton />,
}
type Name = keyof typeof states
/**
 * `Object.keys` promises only strings; the cast holds because `states` is a literal that nothing
 * adds to. The chips stand in the order written there.
 */
const names = Object.keys(states) as Name[]

export default function StatesGallery() {
  const [shown, show] = useState<Name>('StateView')
  const [pulls, setPulls] = useState(0)
  const refresh = async () => {
    // The refresh counts as running until this promise ends, so the wait leaves time to see it.
    await new Promise((resolve) => setTimeout(resolve, 800))
    // Counts from the latest value, since `pulls` as seen by this closure may be out of date after
    // the wait.
    setPulls((before) => before + 1)
  }
  return (
    <div style={{ height: '100dvh' }}>
      <Page
        top={
          <ChoiceChips items={names.map((name) => ({ value: name, label: name }))} value={shown} onPick={show} scroll />
        }
        bottom={
          <Button
            label={`Refreshed ${pulls} times`}
            testId="pulls"
            onTap={() => snack('A notice stands above the foot')}
          />
        }
        onRefresh={refresh}
      >
        {states[shown]}
      </Page>
    </div>
  )
}
