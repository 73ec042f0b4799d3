/*
 * Shows the pickers, the chips and the check list on one page, with sample rows in several scripts
 * and lengths. The picked state, the shop id and the chosen names are kept here. Chips and check
 * list are both drawn from `chosen` and both call `toggle`, so a tap on a state in one of them
 * shows in the other.
 */
import { useState } from 'react'
import { showShopPicker } from '#classic/kit/pick/showShopPicker.tsx'
import { Button } from '#kit/controls/Button.tsx'
import { CheckList } from './CheckList.tsx'
import { ChosenChips } from './ChosenChips.tsx'
import { pick } from './pick.tsx'
import { showV2SuchiSheet } from './showV2SuchiSheet.ts'

const states = ['महाराष्ट्र', 'ಕರ್ನಾಟಕ', 'తెలంగాణ', 'Goa', 'आंध्र प्रदेश', 'Tamil Nadu', 'Kerala', 'Gujarat', 'Punjab', 'Bihar']
const shops = [
  { id: '1', name: 'Balaji Wines Main Road', address: '12, Main Road, near the old bus stand, Nashik' },
  { id: '2', name: 'श्री बालाजी वाइन्स स्टेशन रोड, पुरानी पानी की टंकी के सामने', address: '' },
]
/**
 * `PickRows` hands over the text as it was typed, so blanks at its ends and capitals are evened
 * out here: ' goa ' finds 'Goa'.
 */
const filter = (items: readonly string[], query: string) =>
  items.filter((name) => name.toLowerCase().includes(query.trim().toLowerCase()))

export default function Pickers() {
  const [state, setState] = useState('Goa')
  const [shopId, setShopId] = useState('1')
  // All ten states are chosen at first. With the two shop names and 'Kerala 2' the chips get 13
  // entries, one more than the 12 they draw, so their row ends in '+1'.
  const [chosen, setChosen] = useState<readonly string[]>(states)
  const toggle = (name: string) =>
    setChosen(chosen.includes(name) ? chosen.filter((one) => one !== name) : [...chosen, name])
  const pickState = async () => {
    const picked = await showV2SuchiSheet({
      title: 'राज्य चुनें',
      items: states,
      filter,
      label: (name) => name,
      upNaam: (name) => (name === 'Goa' ? 'North and South' : undefined),
      keyOf: (name) => name,
      isSelected: (name) => name === state,
      anya: 'दूसरा ज़िला',
    })
    // A sheet closed without a choice gives undefined and leaves the state alone. The last row
    // gives an answer without an item, which is kept as 'other'.
    if (picked) setState(picked.item ?? 'other')
  }
  // Answers after half a second, so that the loading state can be seen. The sheet has neither
  // `items` nor `load`, so this is asked for the empty text on opening, too, and gives all ten
  // states. 'x' gives undefined, which `PickRows` takes as a failure.
  const search = async (query: string) => {
    await new Promise((done) => setTimeout(done, 500))
    return query === 'x' ? undefined : filter(states, query)
  }
  return (
    <main style={{ display: 'grid', gap: 10, padding: 16 }}>
      <Button label={`V2SuchiSheet: ${state}`} testId="suchi" onTap={pickState} />
      <Button
        label={`Shop: ${shopId}`}
        testId="shop"
        onTap={async () => setShopId((await showShopPicker({ shops, currentId: shopId, search: true }))?.id ?? shopId)}
      />
      <Button label="No shops" testId="no-shops" onTap={() => showShopPicker({ shops: [] })} />
      <Button
        label="Searched on the server; “x” fails"
        testId="server"
        onTap={() =>
          pick({ title: 'Products', search, debounce: 350, keyOf: (name) => name, row: (name) => ({ title: name }) })
        }
      />
      <ChosenChips
        testId="state"
        none="अभी कुछ नहीं चुना"
        remove="हटाएँ"
        chosen={[...chosen, ...shops.map(({ name }) => name), 'Kerala 2'].map((name) => ({ id: name, name }))}
        onRemove={toggle}
      />
      <CheckList
        onToggle={toggle}
        items={states.map((name, at) => ({
          id: name,
          title: name,
          checked: chosen.includes(name),
          locked: at === 1,
          testId: `state-${name}`,
          ...(at === 0 && { sub: 'मुंबई, पुणे, नासिक' }),
        }))}
      />
    </main>
  )
}
