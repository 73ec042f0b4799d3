/*
 * Lists the pages in `tray.state.setAside` under a heading that opens and closes them. A row can
 * send its page by hand or remove it, and both change the list while it is on the screen. That is
 * why the rows lie in `StillRows`, which is given their ids, and act only while `useIsStill`
 * allows it.
 */
import { observer } from 'mobx-react-lite'
import { Button } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { LessIcon, OpenIcon, StockIcon } from '#kit/icons.ts'
import { StillRows, useIsStill } from '#kit/touch/StillRows.tsx'
import type { Panna } from './Panna.ts'
import styles from './SetAside.module.css'
import { usePagePicture, useTray } from './useTray.ts'

/** Photos that were taken out as junk. The user has the last word. */
export const SetAside = observer(function SetAside() {
  const { tray, words } = useTray()
  const { setAside, isSetAsideOpen, toggleSetAside } = tray.state
  if (setAside.length === 0) return null
  return (
    <section className={styles.aside} data-testid="tray-alag">
      <Tap className={styles.head} aria-expanded={isSetAsideOpen} testId="tray-alag-khol" onTap={toggleSetAside}>
        <StockIcon />
        {words.text('tray.alag.title', { n: setAside.length })}
        {isSetAsideOpen ? <LessIcon /> : <OpenIcon />}
      </Tap>
      {isSetAsideOpen && (
        <StillRows ids={setAside.map(({ pageId }) => String(pageId))}>
          {setAside.map((page, index) => (
            <Row key={page.pageId} page={page} index={index} />
          ))}
        </StillRows>
      )}
    </section>
  )
})

/**
 * A component of its own, because each row needs its own hooks and `useIsStill` is asked from
 * inside `StillRows`.
 */
const Row = observer(function Row({ page, index }: { page: Panna; index: number }) {
  const { tray, words, remove } = useTray()
  const picture = usePagePicture(page.path)
  // When a row goes, those below it move up, and a tap meant for one photo could hit the next.
  // Until the rows are still, both buttons have no handler.
  const isStill = useIsStill()
  return (
    <div className={styles.row}>
      <span className={styles.photo}>{picture && picture !== 'broken' && <img src={picture.address} alt="" />}</span>
      <Button
        kind="outlined"
        label={words.text('tray.alag.bhejo')}
        testId={`tray-alag-bhejo-${index}`}
        onTap={isStill ? () => tray.state.sendByHand(page) : undefined}
      />
      <Button
        kind="text"
        label={words.text('tray.alag.hatao')}
        testId={`tray-alag-hatao-${index}`}
        onTap={isStill ? () => remove(page) : undefined}
      />
    </div>
  )
})
