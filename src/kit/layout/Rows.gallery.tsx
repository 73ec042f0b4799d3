/*
 * Shows list rows in their variants, then a sortable list, strips, settings entries and size rows.
 * Most taps do nothing; only the choice between two rows and the order of the sortable list are
 * kept in state. Long and non-Latin texts stand among the short ones, to show how each layout
 * copes with them.
 */
import { useCallback, useState } from 'react'
import { SizeRangeRow } from '#classic/kit/layout/SizeRangeRow.tsx'
import { SortableList, SortHandle } from '#classic/kit/layout/SortableList.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { BankIcon, BellIcon, BottleIcon, ClockIcon, LogOutIcon, StockIcon } from '../icons.ts'
import { CountBadge } from './CountBadge.tsx'
import { Row } from './Row.tsx'
import { SettingEntryRow } from './SettingEntryRow.tsx'

/**
 * Serves as title, subtitle, list item and strip text, so one string tries the wrapping in all
 * these places.
 */
const LONG = 'गोल्डन क्राउन बैरल सेलेक्ट प्रीमियम व्हिस्की की नई पैकिंग वाली बड़ी बोतल'

export default function RowsGallery() {
  // Exactly one of the two choices is pressed at a time. The other rows pass no `selected`, and so
  // carry no `aria-pressed` at all.
  const [picked, pick] = useState('a')
  // Each name is also its own key in the list, so no two may be equal.
  const [order, setOrder] = useState(['First', LONG, 'Third'])
  // `to` counts in the list from which the item has already been taken: moving 0 to 2 turns First,
  // LONG, Third into LONG, Third, First. `toSpliced` copies, so `order[from]` still finds the item
  // in the old array. Because the setter receives the current order, the callback needs no
  // dependencies and stays the same function between renders.
  const move = useCallback(
    (from: number, to: number) => setOrder((order) => order.toSpliced(from, 1).toSpliced(to, 0, order[from]!)),
    [],
  )
  return (
    <div style={{ display: 'grid', gap: 12, padding: '12px 0' }}>
      <div style={{ background: 'white' }}>
        <Row title="Only a title" />
        <Row lead={<BankIcon />} title="बैंक खाते" sub="3 खाते" chevron onTap={() => {}} />
        <Row title={LONG} sub={LONG} side="₹1,23,456" chevron onTap={() => {}} />
        <div style={{ padding: '0 16px' }}>
          <Row line title="Old Fort 750" sub={[LONG, '12 bottles']} chevron onTap={() => {}} />
        </div>
        <Row lead={<BellIcon />} title="सूचनाएँ" trail={<CountBadge n={120} />} onTap={() => {}} />
        <Row lead={<LogOutIcon />} title="लॉग आउट" danger onTap={() => {}} />
        {['a', 'b'].map((one) => (
          <Row
            key={one}
            title={`Choice ${one}`}
            selected={picked === one}
            testId={`row-${one}`}
            onTap={() => pick(one)}
          />
        ))}
      </div>
      <SortableList items={order} keyOf={(name) => name} onMove={move}>
        {(name) => <Row title={name} trail={<SortHandle label={`Move ${name}`} />} />}
      </SortableList>
      <div style={{ display: 'grid', gap: 6, padding: '0 16px' }}>
        <Strip tone="bad">{LONG}</Strip>
        <Strip tone="warn" action="Fix" onTap={() => {}}>
          This one can be tapped
        </Strip>
        <Strip tone="good">All is well</Strip>
      </div>
      <div style={{ padding: '0 16px' }}>
        <SettingEntryRow id="bank" icon={<BankIcon />} label="बैंक खाते" onPick={() => {}} />
        <SettingEntryRow id="godam" icon={<StockIcon />} label="ಗೋದಾಮು ಮತ್ತು ದಾಸ್ತಾನು" onPick={() => {}} />
        <SettingEntryRow id="bahar" icon={<LogOutIcon />} label="లాగ్ అవుట్" laal onPick={() => {}} />
      </div>
      <div style={{ display: 'grid', gap: 8, padding: '0 16px' }}>
        <SizeRangeRow icon={<BottleIcon />} title="180 ml" subtitle="Nips" chip="Set up" onTap={() => {}} />
        <SizeRangeRow
          icon={<BottleIcon />}
          title="750 ml की बड़ी बोतलें"
          subtitle={LONG}
          done
          metrics={[
            { icon: <StockIcon />, text: '24 brands' },
            { icon: <ClockIcon />, text: '2 min' },
          ]}
          status="Saved"
          statusChecked
          chip="Done"
          chipDone
          onTap={() => {}}
        />
      </div>
    </div>
  )
}
