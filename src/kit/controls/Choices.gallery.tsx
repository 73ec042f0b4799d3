/*
 * A page that shows chips, tabs, steppers and other controls for choosing, next to tags and names.
 * Controls of the same sort share one state, so a pick in one of them can be seen at once in the
 * others. Nothing is loaded or saved: each state starts from a sample value written here.
 */
import { useState } from 'react'
import { BvStepper, NumberStepper } from '#classic/kit/controls/NumberStepper.tsx'
import { RangeSlider } from '#classic/kit/controls/RangeSlider.tsx'
import { BvBrandName } from '#classic/kit/names/BvBrandName.tsx'
import { BvAvatar } from '#unopened/kit/names/BvAvatar.tsx'
import { BvChip, ChoiceChips, FilterChipRow } from './ChoiceChips.tsx'
import { PeriodStepper } from './PeriodStepper.tsx'
import { PickLine } from './PickLine.tsx'
import { BvSegment, BvSizeTabs, Segment } from './Segment.tsx'
import { SwitchRow } from './SwitchRow.tsx'
import { Tabs } from './Tabs.tsx'
import { BvPill, BvSizeChip, DeclChip, V2Chip } from './Tag.tsx'

/**
 * Each label is its own value as well, so the labels must differ; two equal ones would be chosen
 * together.
 */
const kinds = ['सभी', 'Whisky', 'ಬಿಯರ್', 'రమ్', 'Vodka', 'वाइन', 'Gin'].map((label) => ({ value: label, label }))
const sizes = ['750', '375', '180', '90']
/**
 * `as const` keeps 'wrap' a literal; as a plain string it would not fit the type of `style`.
 */
const wrap = { display: 'flex', flexWrap: 'wrap', gap: 8, alignItems: 'center' } as const
const people = ['Ram Kumar', 'सुरेश यादव', 'Lakshmi', 'Anil Kumar Singh', 'Farhan Ali', 'Zoya']

export default function Choices() {
  // Shared by the chip rows, both `Tabs` and the `Segment`. Those with a shortened list may lack
  // the chosen kind: 'Gin' is the seventh, while the `Segment` has only the first two.
  const [kind, setKind] = useState('Whisky')
  // Shared by the switch and both steppers. The switch is on while this is above 0; turning it off
  // sets 0, and turning it on sets 3, whatever the count was before.
  const [count, setCount] = useState(3)
  const [size, setSize] = useState('375')
  const [period, setPeriod] = useState('Day')
  // The type is spelled out because the array would otherwise count as `number[]` and lose its
  // length of two. Both values lie on the slider's steps of 200.
  const [prices, setPrices] = useState<readonly [number, number]>([200, 1400])
  // In the brand name at the end, `boldStart` 7 and `boldLength` 5 cover "Crown": "Golden " takes
  // the places 0 to 6.
  return (
    <main style={{ display: 'grid', gap: 14, padding: 16 }}>
      <FilterChipRow items={kinds} value={kind} onPick={setKind} label="Kind" />
      <ChoiceChips items={kinds} value={kind} onPick={setKind} />
      <ChoiceChips look="outlined" items={kinds} value={kind} onPick={setKind} />
      <div style={wrap}>
        <BvChip label="चुना हुआ" selected onTap={() => {}} />
        <BvChip label="दूसरा" selected={false} onTap={() => {}} />
        <V2Chip label="मंज़ूर" tone="good" />
        <V2Chip label="Pending" tone="warn" />
        <V2Chip label={'తిరస్కరించారు\nరెండో వరుస'} tone="bad" />
        <V2Chip label="Draft" />
        <DeclChip label="ಸರಿಯಾಗಿದೆ" tone={1} />
        <DeclChip label="गलत" tone={2} />
        <DeclChip label="देखना है" tone={0} />
      </div>
      <div style={{ ...wrap, background: 'var(--accent)', padding: 12 }}>
        <BvPill text="आज" />
        <BvPill text="जाँच बाकी" amber />
      </div>
      <div style={wrap}>
        <BvSizeChip size="750" figure="24" />
        <BvSizeChip size="375" figure="3" warn />
        <BvSizeChip size="180" figure="−2" error />
      </div>
      <Tabs items={kinds.slice(0, 3)} value={kind} onPick={setKind} />
      <Tabs items={kinds} value={kind} onPick={setKind} />
      <BvSegment selected={period} onSelect={setPeriod} />
      <Segment look="v2" items={kinds.slice(0, 2)} value={kind} onPick={setKind} />
      <RangeSlider
        min={0}
        max={2000}
        step={200}
        value={prices}
        labels={['ಕನಿಷ್ಠ', 'ಗರಿಷ್ಠ']}
        testId="range"
        onChange={setPrices}
      />
      <SwitchRow label="ನೋಟಿಫಿಕೇಶನ್ ನಿಲ್ಲಿಸಿ" isOn={count > 0} onChange={(isOn) => setCount(isOn ? 3 : 0)} />
      <div>
        {sizes.slice(0, 2).map((one) => (
          <PickLine
            key={one}
            group="size"
            isPicked={size === one}
            title={`${one} ml`}
            sub="ಬಾಟಲಿ"
            testId={`pick-${one}`}
            onPick={() => setSize(one)}
          />
        ))}
      </div>
      <BvSizeTabs sizes={sizes} selected={size} done={new Set(['750', '375'])} onSelect={setSize} />
      <div style={wrap}>
        <BvStepper value={count} max={5} onChange={setCount} testId="count" />
        <NumberStepper
          value={count}
          size={36}
          onChange={setCount}
          onLongMinus={() => setCount(0)}
          onTapValue={() => {}}
        />
      </div>
      <PeriodStepper label="जनवरी 2026" onPrev={() => {}} />
      <div style={wrap}>
        {people.map((name) => (
          <BvAvatar key={name} name={name} diameter={44} colourful />
        ))}
      </div>
      <BvBrandName name="Golden Crown Barrel Select Whisky" boldStart={7} boldLength={5} suffix=" · 750" />
    </main>
  )
}
