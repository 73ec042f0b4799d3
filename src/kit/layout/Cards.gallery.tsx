/*
 * Draws cards, rows, notes and summaries below each other with made-up figures, to be compared by
 * eye. Most pieces appear with a short text and again with a long one, or once plain and once with
 * a colour, a line or an action. Amounts are finished texts, so nothing here shows how a number is
 * formatted. The page keeps no state of its own; the `CollapsibleSummary` at its end does, and
 * remembers it in the preferences under "summary_open_gallery", so it may open folded the next
 * time.
 */
import { CollapsibleSummary } from '#classic/kit/layout/CollapsibleSummary.tsx'
import { PeriodSummary } from '#classic/kit/layout/PeriodSummary.tsx'
import { RowCard } from '#classic/kit/layout/RowCard.tsx'
import { BvMini, Stat } from '#classic/kit/layout/Stat.tsx'
import { SummaryCard } from '#classic/kit/layout/SummaryCard.tsx'
import { IconButton } from '../controls/IconButton.tsx'
import { CheckIcon, MoreIcon, RupeeIcon } from '../icons.ts'
import { Amount } from './Amount.tsx'
import { BvCard, Card, V2FormCard } from './Card.tsx'
import { FormError } from './FormError.tsx'
import { BvHint, BvNote, BvSection, V2FormHint, V2FormSection } from './FormText.tsx'
import { BvKV, V2FormRow } from './KeyValue.tsx'
import { ListNote } from './ListNote.tsx'
import { Row } from './Row.tsx'
import { TotalCard } from './TotalCard.tsx'

/**
 * Stands as label, as second line, as error and as note, since each of them has to cope with it in
 * its own way. In a `V2FormRow` it is the label that is long; the row with the bank's address
 * tries the opposite, a long value beside a short label.
 */
const LONG = 'गिनती में मिली नकदी और रजिस्टर में लिखी नकदी का पूरा फ़र्क़'

/**
 * A `Card` with `onTap` is drawn as one button, so what stands in it here is only text and a
 * `Row`. The `RowCard` gets its second button through `beside` instead. The handlers are empty,
 * but they can't be left out: without `onTap` a `Card` becomes a plain box and its look as a
 * button isn't shown.
 */
export default function CardsGallery() {
  // `FormError` scrolls itself into view as soon as it is mounted. On a screen too short to show
  // it, the gallery therefore opens scrolled down to the error and not at its top. With `block:
  // 'nearest'` nothing moves if it is already in view.
  return (
    <div style={{ padding: 16 }}>
      <TotalCard label={LONG} amount="−₹1,23,45,678.50" tone="bad">
        <V2FormRow label="बाक़ी" value="₹98,765.50" />
      </TotalCard>
      <Card look="v2" gap="0 0 10px" pad={14} onTap={() => {}}>
        <Row inCard title={LONG} sub={['भारतीय स्टेट बैंक', LONG]} side={<Amount text="₹1,23,456">बाक़ी</Amount>} />
      </Card>
      <Row line title="जमा" sub={LONG} side={<Amount text="+₹1,23,456" tone="var(--good)" />} />
      <ListNote text={LONG} />
      <V2FormSection title="नकद" />
      <V2FormCard>
        <V2FormRow label="कुल बिक्री" value="₹1,23,456" />
        <V2FormRow label={LONG} value="₹-2,500" />
        <V2FormRow label="जमा" value="भारतीय स्टेट बैंक, मेन रोड शाखा, खाता 1234" />
        <V2FormRow label="बाक़ी" value="₹98,765.50" big />
      </V2FormCard>
      <V2FormHint text={LONG} />
      <FormError text={LONG} />
      <V2FormCard onTap={() => {}} fill="#fff4e0">
        This card can be tapped
      </V2FormCard>
      <Card pad={12} gap="0 0 12px" look="older">
        An older card
      </Card>
      <RowCard
        title="मेन रोड"
        sub={LONG}
        onTap={() => {}}
        beside={<IconButton label="More" icon={<MoreIcon width={24} />} onTap={() => {}} />}
      />
      <PeriodSummary
        colours={['var(--red-live)', 'var(--red-deep)']}
        total="₹1,23,45,678"
        totalTestId="period-total"
        caption={LONG}
        figures={[
          { label: 'Pooled', value: '₹98,765', testId: 'period-pooled' },
          { label: LONG, value: '120', testId: 'period-entries' },
        ]}
      />
      <BvSection caption="आज" />
      <BvCard>
        <BvKV label="नकद" value="₹45,000" />
        <BvKV label={LONG} value="₹78,456" line />
        <BvKV label="कुल" value="₹1,23,456" line strong tone="var(--bv-done)" icon={<CheckIcon width={16} />} />
        <BvKV label="शाखा" value="मेन रोड" labelWidth={90} line />
      </BvCard>
      <div style={{ display: 'flex', gap: 6, margin: '12px 0' }}>
        <BvMini label="खुला" value="120" onTap={() => {}} />
        <BvMini label="आया" value="24" onSurface onTap={() => {}} />
        <BvMini label="ग़लत" value="−3" error flex={2} onTap={() => {}} />
      </div>
      <div style={{ display: 'grid', gap: 8 }}>
        <BvNote kind="amber" text={LONG} mark="!" />
        <BvNote kind="green" text="मिलान हो गया" mark="✓" />
        <BvNote kind="red" text={LONG} action="ठीक करें" onAction={() => {}} />
        <BvNote kind="soft" text="2 पन्ने बाक़ी" />
        <BvHint text={LONG} />
        <Stat label="Sales" value="₹1,23,456" icon={<RupeeIcon />} as="inline" />
        <Stat label="Sales" value="₹1,23,456" icon={<RupeeIcon />} tone="var(--green)" />
        <Stat label="Sales" value="₹1,23,456" as="hero" />
      </div>
      <div style={{ display: 'grid', gridTemplateColumns: '1fr 1fr', gap: 8, marginBlock: 12 }}>
        <SummaryCard label="Total Sales" value="₹1,23,456.50" icon={<RupeeIcon />} color="var(--green-deep)" />
        <SummaryCard label={LONG} value="64" icon={<CheckIcon />} color="var(--indigo)" />
      </div>
      <CollapsibleSummary id="gallery" testId="summary" header={<V2FormRow label="Expected" value="₹12,000" />}>
        <V2FormRow label="Counted" value="₹11,900" />
        <V2FormRow label="Variance" value="-₹100" />
      </CollapsibleSummary>
    </div>
  )
}
