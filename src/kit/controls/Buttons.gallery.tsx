/*
 * A page that shows the buttons side by side in their looks and states, with labels in several
 * scripts. Most of them are fixed samples with a handler that does nothing; the first one keeps a
 * count and takes a second for each save, so that the lock against double taps can be tried by
 * hand.
 */
import { useState } from 'react'
import { BottomActionBar } from '#classic/kit/controls/BottomActionBar.tsx'
import { BvTile, OptionBox } from '#classic/kit/controls/BvTile.tsx'
import { ModernFAB } from '#classic/kit/controls/ModernFAB.tsx'
import { QuickActionButton } from '#classic/kit/controls/QuickActionButton.tsx'
import { BottleIcon, ShopIcon } from '#kit/icons.ts'
import { BvFocusRing } from '#unopened/kit/controls/BvFocusRing.tsx'
import { HomeActionButton } from '#unopened/kit/controls/HomeActionButton.tsx'
import { Button, BvButton, CustomButton, PrimaryButton, V2Button } from './Button.tsx'
import { BvLink } from './BvLink.tsx'
import { IconButton } from './IconButton.tsx'

/**
 * Long enough to show how a label behaves when it needs more room than a narrow screen gives it in
 * one line.
 */
const LONG = 'आज की सारी पर्चियाँ मैनेजर के पास जाँच के लिए भेज दें'
const KANNADA = 'ಇಂದಿನ ಎಲ್ಲಾ ಮಾರಾಟ ಚೀಟಿಗಳನ್ನು ಪರಿಶೀಲನೆಗೆ ಕಳುಹಿಸಿ'
const TELUGU = 'ఈరోజు సేల్ షీట్‌లన్నీ తనిఖీ కోసం పంపండి'
/**
 * It does nothing, but it has to be passed: a `Button` without `onTap` is disabled, which is how
 * the samples named "Off" and "Disabled" come about.
 */
const tap = () => {}
const row = { display: 'flex', gap: 8 }

export default function Buttons() {
  const [count, setCount] = useState(0)
  const save = async () => {
    // The count goes up when the save starts, not when it ends. A double tap on "Saved 0 times"
    // gives "Saved 1 times", because the second tap meets the promise that is still running.
    setCount((before) => before + 1)
    await new Promise((done) => setTimeout(done, 1000))
  }
  // The progress bars get their label apart from `done` and `total`, so "7/10" has to be changed
  // together with the 7 and the 10.
  return (
    <main style={{ display: 'grid', gap: 10, padding: '16px 16px 90px' }}>
      <Button label={`Saved ${count} times`} testId="save" onTap={save} />
      <V2Button label={LONG} onTap={tap} />
      <div style={row}>
        <V2Button label="रहने दें" outlined onTap={tap} />
        <V2Button label="Disabled" />
        <V2Button label="Busy" busy onTap={tap} />
      </div>
      <div style={row}>
        <V2Button label="Delete" danger onTap={tap} />
        <V2Button label="Busy" outlined busy onTap={tap} />
        <V2Button label="Off" outlined />
      </div>
      <div style={row}>
        <BvButton label="भेजो" sub="12 बोतलें" onTap={tap} />
        <BvButton label="रुको" outlined onTap={tap} />
        <BvButton label="Off" outlined />
        <BvButton label="Busy" busy onTap={tap} />
      </div>
      <PrimaryButton label={KANNADA} icon={<ShopIcon />} onTap={tap} />
      <div style={row}>
        <CustomButton label="Change Password" onTap={tap} />
        <CustomButton label="Off" />
        <CustomButton label="Busy" busy onTap={tap} />
      </div>
      <HomeActionButton label={TELUGU} icon={<BottleIcon />} onTap={tap} />
      <div style={row}>
        <QuickActionButton label="New sale" icon={<BottleIcon />} color="var(--accent)" onTap={tap} />
        <QuickActionButton label="दुकान बदलें" icon={<ShopIcon />} color="var(--indigo)" onTap={tap} />
      </div>
      <div style={row}>
        <BvTile label="स्टॉक" icon={<BottleIcon />} stacked onTap={tap} />
        <BvTile label="दुकानें" icon={<ShopIcon />} stacked onTap={tap} />
        <BvTile label="दुकान बदलें" icon={<ShopIcon />} onTap={tap} />
      </div>
      <div style={row}>
        <OptionBox label="दूसरी दुकान" onTap={tap} />
        <BvFocusRing radius={12}>
          <OptionBox label="Ring" onTap={tap} />
        </BvFocusRing>
        <BvLink text="हटा दो" danger onTap={tap} />
        <BvLink text="दोबारा" onTap={tap} />
      </div>
      <div style={row}>
        <IconButton label="दुकानें" icon={<ShopIcon />} tone="var(--accent)" onTap={tap} />
        <IconButton label="Off" icon={<BottleIcon />} />
      </div>
      <BottomActionBar onTap={tap} />
      <BottomActionBar progressLabel="1/10" done={1} total={10} />
      <BottomActionBar progressLabel="7/10" done={7} total={10} />
      <BottomActionBar progressLabel="0/10" done={0} total={10} />
      <ModernFAB label="Quick Actions" icon={<ShopIcon />} onTap={tap} />
    </main>
  )
}
