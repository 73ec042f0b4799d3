/*
 * Puts the question, its choices and the buttons into a sheet that can be dragged, swiped and
 * tapped open. JawabState supplies the content, SheetMotion the size and position. NaapBox reports
 * the heights of the parts to SheetMotion, whose layout then sizes the frame. JawabSheet builds
 * the parts and Frame moves them, so a drag doesn't redraw the question.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { V2Button } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { BackIcon, NextIcon } from '#kit/icons.ts'
import { snack } from '#kit/stack/snack.ts'
import shared from '#kit/theme/shared.module.css'
import { listenForDrag } from '#kit/touch/listenForDrag.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { JawabChoices } from './JawabChoices.tsx'
import { JawabMeta } from './JawabMeta.tsx'
import styles from './JawabSheet.module.css'
import { type JawabState, TYPED } from './JawabState.ts'
import { listenForSwipe } from './listenForSwipe.ts'
import { NaapBox } from './NaapBox.tsx'
import type { SheetMotion } from './SheetMotion.ts'

interface Props {
  jawab: JawabState
  sheet: SheetMotion
  onMove: (step: 1 | -1) => void
  onOpen: (isOpen: boolean) => void
}

/** The question, what can be answered, and the buttons, over the photo or beside it. */
export const JawabSheet = observer(function JawabSheet({ jawab, sheet, onMove, onOpen }: Props) {
  const { question, choice } = jawab
  // The keyboard alone isn't enough: the typing look also needs the typed choice, since only then
  // is the field there.
  const isTyping = sheet.hasKeyboard && choice === TYPED
  // The day may have been replaced by one that no longer holds this key.
  if (!question) return null
  // Used by both the button and the field. Taking the focus away after a save lets the phone's
  // keyboard go down. A save that is turned down without an error stays silent.
  const save = async () => {
    const isSaved = await jawab.save()
    const { error } = jawab.saving
    if (isSaved && document.activeElement instanceof HTMLElement) document.activeElement.blur()
    else if (error) snack(error, { tone: 'error' })
  }
  // The question's key on both moving parts makes React build them anew for each question, so
  // nothing of the last one lingers in them. The measured sections are numbered: 0 the head, 1 the
  // question's text, 2 the whole body, 3 the bar.
  return (
    <Frame
      sheet={sheet}
      onMove={onMove}
      onOpen={onOpen}
      head={
        <div key={question.key} className={styles.moving} data-back={jawab.direction < 0 || undefined}>
          <JawabMeta question={question} sheet={sheet} isTyping={isTyping} onOpen={onOpen} />
        </div>
      }
      bar={<Bar jawab={jawab} isCompact={sheet.isCompact} onMove={onMove} onSave={save} />}
    >
      <div key={question.key} className={styles.moving} data-back={jawab.direction < 0 || undefined}>
        <NaapBox onHeight={(height) => sheet.measure(1, height)}>
          <p className={styles.text} data-short={isTyping || undefined} data-testid="sawaal-text">
            {question.text}
          </p>
        </NaapBox>
        <JawabChoices jawab={jawab} question={question} isTyping={isTyping} onSave={save} />
      </div>
    </Frame>
  )
})

/**
 * These come in as finished elements. When Frame alone is drawn again they are the same objects as
 * before, and React skips them.
 */
interface FrameProps extends Pick<Props, 'sheet' | 'onMove' | 'onOpen'> {
  head: ReactNode
  bar: ReactNode
  children: ReactNode
}

/** Only this is drawn anew while the sheet moves, not what stands in it. */
const Frame = observer(function Frame({ sheet, onMove, onOpen, head, bar, children }: FrameProps) {
  const frame = useRef<HTMLElement>(null)
  const body = useRef<HTMLDivElement>(null)
  // The listeners below are set up once per sheet. They call through this ref, or they would keep
  // the callbacks of the first drawing.
  const calls = useRef({ onMove, onOpen })
  useLayoutEffect(() => {
    calls.current = { onMove, onOpen }
  })
  // Everything that is set up here must be undone in the cleanup, or a new sheet would leave the
  // old listeners on the same element.
  useLayoutEffect(() => {
    const element = frame.current!
    const listening = new AbortController()
    const { signal } = listening
    /** Where a drag has found the sheet; the click that ends a drag is no tap. */
    let taken: number | undefined
    // Only the next press clears this. The end of the drag can't, because the click comes after it
    // and must still find the mark.
    const touch = () => {
      taken = undefined
    }
    // A tap anywhere on a lowered sheet raises it, but a tap on a button belongs to that button.
    const open = ({ target }: MouseEvent) => {
      if (taken !== undefined || sheet.isWide || sheet.isOpen || (target as Element).closest('button')) return
      calls.current.onOpen(true)
    }
    element.addEventListener('pointerdown', touch, { signal })
    element.addEventListener('click', open, { signal })
    const endSwipe = listenForSwipe(element, (way) => calls.current.onMove(way))
    const endDrag = listenForDrag(element, {
      // No drag starts beside the photo or with the keyboard up. Where a press could also mean
      // scrolling, a button or the text field, the answer is the narrower 'down'.
      begin: (target) => {
        if (sheet.isWide || sheet.hasKeyboard) return 'no'
        const isScroller = sheet.layout.canScroll && body.current!.contains(target)
        return isScroller || target.closest('button, textarea') ? 'down' : 'both'
      },
      move: (distance) => {
        // Set by the first move only, so that all distances of one drag go with the same start:
        // from 100, distances of 10 and 25 give drag(100, 10) and drag(100, 25). A start of 0
        // counts as set too.
        taken ??= sheet.pulled
        sheet.drag(taken, distance)
      },
      end: (_distance, speed) => sheet.drop(speed),
    })
    return () => {
      listening.abort()
      endSwipe()
      endDrag()
    }
  }, [sheet])

  // A sheet that goes down shows the question again, not the last option.
  useLayoutEffect(() => {
    if (!sheet.isOpen) body.current?.scrollTo({ top: 0, behavior: 'smooth' })
  }, [sheet.isOpen, sheet])

  const { layout, screen, sections } = sheet
  // The phone brings a field into sight only once, before the sheet has found its height.
  useLayoutEffect(() => {
    // The field stands at the end of the body, so scrolling to the end shows it. This runs again
    // with each new height while the keyboard is up.
    const { activeElement } = document
    if (sheet.hasKeyboard && layout.height > 0 && body.current!.contains(activeElement)) {
      body.current!.scrollTop = body.current!.scrollHeight
    }
  }, [sheet, sheet.hasKeyboard, layout.height])

  // Until it is measured the sheet is hidden but still laid out, because without a layout there
  // would be no heights to measure. The foot grows with openness: a bar of 70 is given 35 at 0.5,
  // and below that it can't be used. Its NaapBox measures the bar inside, not the shrunken foot.
  return (
    <section
      ref={frame}
      className={styles.sheet}
      data-wide={layout.wide || undefined}
      data-compact={layout.compact || undefined}
      data-bare={layout.isBare || undefined}
      style={{
        width: layout.width,
        height: layout.height,
        bottom: screen.keyboard,
        paddingBottom: screen.safeBottom,
        visibility: sheet.isMeasured ? undefined : 'hidden',
      }}
      data-testid="sawaal-sheet"
    >
      <NaapBox onHeight={(height) => sheet.measure(0, height)}>{head}</NaapBox>
      <div className={styles.room} data-cut={layout.isCut || undefined}>
        <div ref={body} className={styles.body} data-scrolls={layout.canScroll || undefined}>
          <NaapBox onHeight={(height) => sheet.measure(2, height)}>{children}</NaapBox>
        </div>
      </div>
      <div className={styles.foot} style={{ height: sections[3] * layout.openness }} inert={layout.openness < 0.5}>
        <NaapBox onHeight={(height) => sheet.measure(3, height)}>{bar}</NaapBox>
      </div>
    </section>
  )
})

interface BarProps {
  jawab: JawabState
  isCompact: boolean
  onMove: (step: 1 | -1) => void
  onSave: () => Promise<void>
}

const Bar = observer(function Bar({ jawab, isCompact, onMove, onSave }: BarProps) {
  const { configText } = useApp().get(Bhasha)
  const height = isCompact ? 48 : 54
  // At index 0 the step back would lead to -1, which mayMoveTo refuses, so the button has no tap.
  // The same holds after the last key and during a save.
  const step = (way: 1 | -1, name: string, Icon: typeof NextIcon) => (
    <Tap
      className={styles.step}
      style={{ width: height, height }}
      aria-label={configText(name)}
      testId={name === 'dq.next' ? 'sawaal-agla' : 'sawaal-pichhla'}
      onTap={jawab.mayMoveTo(jawab.index + way) ? () => onMove(way) : undefined}
    >
      <Icon width={28} />
    </Tap>
  )
  // The label speaks of a next question only while another one is open. If all are answered
  // already, isLastOpen is true as well.
  return (
    <div className={styles.bar}>
      {step(-1, 'dq.prev', BackIcon)}
      <div className={shared.rest}>
        <V2Button
          minHeight={height}
          label={configText(jawab.isLastOpen ? 'dq.save' : 'dq.save_next')}
          busy={jawab.saving.busy}
          testId="sawaal-save"
          onTap={jawab.canSave ? onSave : undefined}
        />
      </div>
      {step(1, 'dq.next', NextIcon)}
    </div>
  )
})
