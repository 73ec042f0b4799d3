/*
 * Shows a photo to draw on and closes with the finished drawing. `PenState` holds the marks, the
 * caption and the modes; `PenTouch` writes into it from the fingers, and the canvas layers, the
 * bars and the text editor read it back. The photo is opened by an effect once the screen stands,
 * and until it is painted nothing can be edited or sent. The screen goes away in two ways: with
 * what `pen.send` answers, or through `leave`, which asks first when there are marks to lose.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { isLight } from '#core/photos/pen/paintMarks.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { useWork } from '#kit/forms/useWork.ts'
import { CheckIcon, CloseIcon, DeleteIcon, PenIcon, SendIcon, UndoIcon } from '#kit/icons.ts'
import { type DrawOnPhoto, PhotoCanvas } from '#kit/photos/PhotoCanvas.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { useBack, useBusy, useLayerWork } from '#kit/stack/useLayer.ts'
import { useLongPress } from '#kit/touch/useLongPress.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './PenScreen.module.css'
import { PenState } from './PenState.ts'
import { PenTextEditor } from './PenTextEditor.tsx'
import { PenTools } from './PenTools.tsx'
import { PenTouch } from './PenTouch.ts'
import type { PenInput, PenResult } from './screens.ts'
import { useSteadyHeight } from './useSteadyHeight.ts'

/** Finished marks and the one under the finger, each on a canvas of its own: drawing redraws only the second. */
const layersOf = (pen: PenState): readonly DrawOnPhoto[] => [
  // Words that are being written anew stand in the editor above.
  () => ({ painter: 'marks', values: pen.marks.filter((mark) => mark !== pen.writing?.old) }),
  () => {
    // A pen stroke gets its points in place, and `live` reports only a new object. Reading the
    // counter is what lets an observer of this layer notice each added point.
    void pen.grown
    return { painter: 'marks', values: pen.live ? [pen.live] : [] }
  },
]

/**
 * Taking the focus from the caption is what closes the keyboard; `PenTouch` calls this whenever it
 * accepts a finger on the photo.
 */
const closeKeyboard = () => document.activeElement instanceof HTMLElement && document.activeElement.blur()

/**
 * `save` is awaited before the screen closes, so a failure there leaves the marks in place for
 * another try. With `captionOn` false the same button shows a check, and the caption goes out
 * empty.
 */
export default observer(function PenScreen({ load, captionOn = true, save, close }: ScreenProps<PenInput, PenResult>) {
  const app = useApp()
  const { configText } = app.get(Bhasha)
  // Made once for as long as the screen is mounted. A different `load` in a later render is not
  // taken up.
  const [pen] = useState(() => new PenState(app, load))
  const [touch] = useState(() => new PenTouch(pen, closeKeyboard))
  const [layers] = useState(() => layersOf(pen))
  const height = useSteadyHeight()
  // The function that `start` returns marks the state as ended, so a photo that arrives after the
  // screen has gone is closed instead of shown. `start` takes the mark back, so the effect may run
  // again.
  useEffect(() => pen.start(), [pen])
  useBusy(pen.sending.busy)

  const leave = async () => {
    // Without marks there is no question, and the screen closes at once. A typed caption alone
    // does not count as something to lose.
    const isSure =
      pen.marks.length === 0 ||
      (await confirm({
        title: configText('pen.discard'),
        yes: configText('pen.discard_yes'),
        no: configText('pen.discard_no'),
        yesTestId: 'pen-discard-yes',
        danger: true,
      }))
    if (isSure) close()
  }
  // An open editor goes first, then the marks are asked about. With neither, no handler of our own
  // is given.
  const back = pen.writing ? pen.stopWriting : pen.marks.length > 0 ? () => void leave() : undefined
  useBack(back)
  useLayerWork(useWork(() => ({ marks: pen.marks.length, caption: pen.caption })))
  const send = async () => {
    // Nothing comes back when there was nothing to send or when it failed. The screen then stays,
    // and a message appears only if an error was left behind.
    const drawing = await pen.send(save)
    if (drawing) close(drawing)
    else if (pen.sending.error) snack(pen.sending.error, { tone: 'error' })
  }
  const canSend = pen.canEdit && pen.marks.length > 0

  // The bars stay mounted while they are hidden, so the caption field is not built anew after each
  // long stroke. `|| undefined` takes the attribute away, where `false` would be written out as
  // the text "false".
  return (
    <main className={styles.page}>
      <div className={styles.photo} style={{ height }}>
        {pen.hasFailed ? (
          <Tap className={styles.failed} testId="pen-retry" onTap={pen.open}>
            {configText('pen.open_failed')}
          </Tap>
        ) : (
          <PhotoCanvas
            sight={pen.sight}
            layers={layers}
            touch={touch}
            label={configText('pen.draw')}
            testId="pen-canvas"
          >
            {!pen.sight.isPainted && <Ring size={24} />}
          </PhotoCanvas>
        )}
        {pen.dragged && (
          <div className={styles.bin} data-over={pen.dragged.overBin || undefined}>
            <DeleteIcon />
          </div>
        )}
      </div>
      <div className={styles.bars} data-hidden={!pen.areBarsShown || pen.writing !== undefined || undefined}>
        <PenBar pen={pen} onClose={leave} />
        {pen.isDrawing ? (
          <PenTools pen={pen} />
        ) : (
          <div className={styles.send}>
            {captionOn && (
              <textarea
                rows={1}
                maxLength={2000}
                placeholder={configText('pen.caption')}
                aria-label={configText('pen.caption')}
                value={pen.caption}
                disabled={pen.sending.busy}
                data-testid="pen-caption"
                onChange={({ target }) => pen.writeCaption(target.value)}
              />
            )}
            <Tap
              className={styles.sendButton}
              aria-label={configText(captionOn ? 'pen.send' : 'pen.done')}
              testId="pen-send"
              onTap={canSend ? send : undefined}
            >
              {captionOn ? <SendIcon /> : <CheckIcon />}
            </Tap>
          </div>
        )}
      </div>
      {pen.writing && <PenTextEditor pen={pen} old={pen.writing.old} />}
      {pen.sending.busy && (
        <div className={styles.busy}>
          <Ring size={24} />
        </div>
      )}
    </main>
  )
})

/**
 * `isDrawing` is true from the start, even if the photo never opens. Without the look at
 * `hasFailed`, a failed photo would show the button that ends drawing in the place of the one that
 * closes.
 */
const PenBar = observer(function PenBar({ pen, onClose }: { pen: PenState; onClose: () => unknown }) {
  const { configText } = useApp().get(Bhasha)
  const { canEdit, isDrawing, colour, hasFailed } = pen
  // A tap takes the last mark away, a long press all of them. Nothing brings them back, since undo
  // only shortens the list.
  const holdUndo = useLongPress(canEdit ? pen.clear : undefined)
  return (
    <header className={styles.top}>
      {isDrawing && !hasFailed ? (
        <Tap className={styles.done} testId="pen-done" onTap={() => pen.setDrawing(false)}>
          {configText('pen.done')}
        </Tap>
      ) : (
        <Tap
          className={styles.round}
          aria-label={configText('pen.close')}
          testId="pen-close"
          onTap={pen.sending.busy ? undefined : onClose}
        >
          <CloseIcon />
        </Tap>
      )}
      <span className={styles.gap} />
      {pen.marks.length > 0 && (
        <Tap
          {...holdUndo}
          className={styles.round}
          aria-label={configText('pen.undo')}
          testId="pen-undo"
          onTap={canEdit ? pen.undo : undefined}
        >
          <UndoIcon />
        </Tap>
      )}
      <Tap
        className={styles.round}
        aria-label={configText('pen.text')}
        testId="pen-text"
        onTap={canEdit ? () => pen.write() : undefined}
      >
        Aa
      </Tap>
      <Tap
        className={styles.round}
        aria-label={configText('pen.draw')}
        aria-pressed={isDrawing}
        testId="pen-toggle"
        style={isDrawing ? { background: colour, color: isLight(colour) ? '#000' : '#fff' } : undefined}
        onTap={canEdit ? () => pen.setDrawing(!isDrawing) : undefined}
      >
        <PenIcon />
      </Tap>
    </header>
  )
})
