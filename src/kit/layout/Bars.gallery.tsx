/*
 * Draws the bars that can stand at the top or bottom of a page below each other, to be compared by
 * eye. The same few titles, buttons and handlers go into many bars, so that a difference seen
 * between two of them comes from the bar or its props. The only state is the place picked in the
 * `NavBar`; all other taps end in a handler that does nothing.
 */
import { useState } from 'react'
import { BvHeader, BvHeaderStat } from '#classic/kit/layout/BvHeader.tsx'
import { NavBar } from '#classic/kit/layout/NavBar.tsx'
import { Button } from '../controls/Button.tsx'
import { Tap } from '../controls/Tap.tsx'
import { ChartIcon, DocumentIcon, HomeIcon, MoreIcon, SearchIcon } from '../icons.ts'
import { HeadedScroll } from './HeadedScroll.tsx'
import { CustomAppBar, InboxHeader, SectionScreenHeader, TopBar, V2Header } from './TopBar.tsx'

/**
 * Too long for one line on a phone: it shows what a bar does with a title or subtitle that doesn't
 * fit. Repeated 12 times it also gives the `HeadedScroll`, in its box 260 pixels high, something
 * to scroll.
 */
const LONG = 'आज की बिक्री के सारे पन्ने और बचे हुए माल का पूरा हिसाब'
const back = () => {}
/**
 * One element may stand in several bars at once, since React makes a separate button at each
 * place.
 */
const action = (
  <Tap aria-label="More" style={{ padding: 13 }} onTap={back}>
    <MoreIcon />
  </Tap>
)
const scope = <Button kind="outlined" label="श्री बालाजी वाइन्स मेन रोड" minHeight={40} fontSize={13} onTap={back} />

const places = [
  { value: 'home', label: 'Dashboard', icon: <HomeIcon /> },
  { value: 'reports', label: 'Reports', icon: <DocumentIcon /> },
  { value: 'figures', label: 'विश्लेषण', icon: <ChartIcon /> },
]

/**
 * The grid's single column is `minmax(0, 1fr)` and not `1fr`, whose least width would be that of
 * its content: one long title that doesn't wrap would then widen the column and every bar in it.
 */
export default function BarsGallery() {
  // Has to begin with a `value` out of `places`, or no item would match at first.
  const [place, go] = useState('home')
  return (
    <div style={{ display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)', gap: 14, paddingBottom: 20 }}>
      <TopBar title="TopBar" onBack={back} actions={action} />
      <V2Header title="दुकान जोड़ें" onBack={back} />
      <V2Header title="No way back" actions={action} />
      <V2Header title="दिन का हिसाब" subtitle="श्री बालाजी वाइन्स · 12 मार्च" onBack={back} actions={action} />
      <V2Header title={LONG} subtitle={LONG} onBack={back} />
      <CustomAppBar title="Security" onBack={back} actions={action} />
      <CustomAppBar title="Cash requests" onBack={back} below={<div style={{ padding: 12 }}>Tabs stand here</div>} />
      <SectionScreenHeader title="Sales capacity" onBack={back} />
      <SectionScreenHeader title={LONG} onBack={back} actions={<SearchIcon />} />
      <InboxHeader title="चैट" scope={scope} actions={action} />
      <InboxHeader title="मुख्य भंडार और गोदाम" scope={scope} actions={action} />
      <div style={{ display: 'flex', height: 260 }}>
        <HeadedScroll head={{ title: 'खाते', scope, actions: action }} testId="bars">
          <p style={{ padding: 16, lineHeight: 2 }}>{LONG.repeat(12)}</p>
        </HeadedScroll>
      </div>
      <div data-look="older">
        <NavBar items={places} value={place} label="Pages" onPick={go} />
      </div>
      <BvHeader title="बिक्री" subtitle="बालाजी वाइन्स मेन रोड" back="वापस" onBack={back} pill="खुला" />
      <BvHeader
        title={LONG}
        subtitle={LONG}
        back="वापस"
        onBack={back}
        pill="बाक़ी"
        pillAmber
        stat={<BvHeaderStat label="आज की बिक्री" value="₹1,23,456" line="UPI ₹45,000 · नकद ₹78,456" note="2 पन्ने" />}
      />
      <BvHeader
        title="बंद दिन"
        onBack={back}
        muted
        stat={<BvHeaderStat label="कुल" value="" instead="इस दिन का हिसाब बंद है" />}
      />
    </div>
  )
}
