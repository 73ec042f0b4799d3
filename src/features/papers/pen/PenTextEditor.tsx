/*
 * Keeps the words and their colour to itself while they are typed, and hands both to `pen.written`
 * on a tap on the button. Until then the marks are untouched, so `pen.stopWriting` is enough to
 * give up. Empty words remove the old mark, if there was one.
 */
import { useEffect, useRef, useState } from 'react'
import type { PenText } from '#core/photos/pen/penMarks.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import type { PenState } from './PenState.ts'
import styles from './PenTextEditor.module.css'
import { PenColours } from './PenTools.tsx'

/** Words for the photo. They are written over it, in their colour. */
export function PenTextEditor({ pen, old }: { pen: PenState; old: PenText | undefined }) {
  const { configText } = useApp().get(Bhasha)
  const [text, setText] = useState(old?.text ?? '')
  // Picking a colour here changes only these words; the pen takes it over in `pen.written`.
  const [colour, setColour] = useState(old?.colour ?? pen.colour)
  const field = useRef<HTMLTextAreaElement>(null)
  useEffect(() => {
    const { current } = field
    current?.focus()
    // The caret goes behind the last letter, so that typing continues words that already stand
    // there.
    current?.setSelectionRange(current.value.length, current.value.length)
  }, [])
  return (
    <div className={styles.editor}>
      <Tap className={styles.done} testId="pen-text-done" onTap={() => pen.written(text, colour)}>
        {configText('pen.done')}
      </Tap>
      <div className={styles.middle}>
        <textarea
          ref={field}
          className={styles.field}
          style={{ color: colour, caretColor: colour }}
          rows={1}
          maxLength={400}
          placeholder={configText('pen.text')}
          aria-label={configText('pen.text')}
          value={text}
          data-testid="pen-text-field"
          onChange={({ target }) => setText(target.value)}
        />
      </div>
      <PenColours item="pen-text-colour" colour={colour} onPick={setColour} />
    </div>
  )
}
