/*
 * Shows a plain list and a paged one in whichever end is picked from the chips. Both take their
 * data from the same `answer`, which waits, counts the call and then gives the value, nothing or a
 * failure. Picking another end mounts `Loaded` anew, with new loads and a count from 0.
 */
import { useState } from 'react'
import { Load } from '#core/async/Load.ts'
import { nextPage, PagedLoad } from '#core/async/PagedLoad.ts'
import { Button } from '../controls/Button.tsx'
import { ChoiceChips } from '../controls/ChoiceChips.tsx'
import { LoadView, MoreButton } from './LoadView.tsx'
import { Page } from './Page.tsx'
import { Row } from './Row.tsx'
import { useLoad } from './useLoad.ts'

const ends = ['comes', 'empty', 'fails', 'never comes', 'fails later'] as const
type End = (typeof ends)[number]
/**
 * From 50 down to 1, so pages of 20 hold 50 to 31, 30 to 11 and 10 to 1.
 */
const sheets = Array.from({ length: 50 }, (_, at) => `पर्चा ${50 - at}`)

/** Each end that a load can have. */
export default function LoadViewGallery() {
  const [end, choose] = useState<End>('comes')
  return <Loaded key={end} end={end} onChoose={choose} />
}

function Loaded({ end, onChoose }: { end: End; onChoose: (end: End) => void }) {
  // Shared by both loads and changed in place, as a new count needn't draw anything.
  const [calls] = useState<End[]>([])
  const answer = async <T,>(value: T, nothing: T) => {
    // 1e9 ms are over eleven days. A delay above 2^31 − 1 ms would overflow in the browser and end
    // at once.
    await new Promise((done) => setTimeout(done, end === 'never comes' ? 1e9 : 700))
    calls.push(end)
    // The call itself is already counted: the first two answers succeed, one for each list if each
    // asks once, and from the third on 'fails later' fails.
    const isLater = calls.length > 2
    // `undefined` is how a read reports failure.
    if (end === 'fails' || (end === 'fails later' && isLater)) return undefined
    return end === 'empty' ? nothing : value
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: another end is another page here
  const shops = useLoad((app) => new Load(app, () => answer(['Main Road', 'Station Road'], [])), [])
  const pages = async (page = 1) => {
    const items = sheets.slice((page - 1) * 20, page * 20)
    return answer({ items, next: nextPage({ page, count: items.length, size: 20, pageCount: undefined }) }, EMPTY)
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same
  const list = useLoad((app) => new PagedLoad(app, pages, (name) => name), [])
  const again = () => Promise.all([shops.load(), list.load()])
  const rows = (names: readonly string[]) => names.map((name) => <Row key={name} title={name} />)
  return (
    <div style={{ height: '100dvh' }}>
      <Page
        top={
          <ChoiceChips items={ends.map((value) => ({ value, label: value }))} value={end} onPick={onChoose} scroll />
        }
        bottom={<Button label="Load again" onTap={again} />}
        onRefresh={again}
      >
        <LoadView of={shops} empty="No shops yet" failed="दुकानों की सूची नहीं खुली।">
          {rows}
        </LoadView>
        <hr />
        <LoadView of={list} empty="No sheets yet">
          {rows}
        </LoadView>
        <MoreButton of={list} label="और दिखाएँ" />
      </Page>
    </div>
  )
}

const EMPTY = { items: [], next: undefined }
