/*
 * Shows the progress bars, the dial, both charts and the count badge on one screen, fed with
 * sample numbers. One counter drives both bars that have a real total, the dial, the last point of
 * the trend and the cash bar, so a tap on the button moves them together. The other samples are
 * fixed and hold the edge cases.
 */
import { useState } from 'react'
import { Dial } from '#classic/kit/layout/Dial.tsx'
import { TrendChart } from '#classic/kit/layout/TrendChart.tsx'
import { BarChart } from '#unopened/kit/layout/BarChart.tsx'
import { ResponsiveScrollContainer, useDeviceType } from '#unopened/kit/layout/ResponsiveContainer.tsx'
import { Button } from '../controls/Button.tsx'
import { CountBadge } from './CountBadge.tsx'
import { ProgressBar, V2Progress } from './ProgressBar.tsx'

export default function ProgressGallery() {
  // Runs from 0 to 10 and then starts over, since (10 + 1) % 11 is 0; so the empty and the full
  // bar both come up.
  const [done, setDone] = useState(3)
  // A total of 0 gives a full bar, and an undefined `done` a share of 0.3 without `aria-valuenow`.
  return (
    <ResponsiveScrollContainer padding="16px">
      <div style={{ display: 'grid', gap: 14 }}>
        <p>This screen is a {useDeviceType()}.</p>
        <V2Progress done={done} total={10} label="Pages" />
        <V2Progress done={3} total={0} label="No pages" />
        <ProgressBar done={done} total={10} label="Pages" />
        <ProgressBar done={undefined} total={1} label="Nobody knows" />
        <Dial share={done / 10} label="Pages" size={80} stroke={8} tone="var(--accent)">
          {done} of 10
        </Dial>
        <Button label="One more" onTap={() => setDone((done + 1) % 11)} />
        <TrendChart
          dots
          label="Sales by day"
          values={[12, 48, 31, 90, done * 10]}
          labelAt={(at) => `0${at + 1}/01`}
          valueLabel={(value) => (value ? `₹${value}k` : '')}
          step={25}
          top={100}
        />
        <BarChart
          label="How it was paid"
          top={100}
          valueLabel={(value) => `₹${value}k`}
          groups={[
            { label: 'Cash', bars: [{ value: done * 10, tone: 'var(--green-deep)' }] },
            { label: 'UPI and cards', bars: [{ value: 40, tone: 'var(--purple)' }] },
          ]}
        />
        <p>
          {[0, 1, 12, 99, 100].map((n) => (
            <span key={n}>
              {n}: <CountBadge n={n} />{' '}
            </span>
          ))}
        </p>
      </div>
    </ResponsiveScrollContainer>
  )
}
