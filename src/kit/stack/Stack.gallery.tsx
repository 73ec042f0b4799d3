/*
 * Shows a page of buttons that open each kind of layer and notice by hand or from a test. A tap
 * calls one opener, waits for its promise and writes the result into the "Answer" line. The sample
 * sheet and the sample screen can open each other, so layers can be piled up as deep as wanted.
 */
import { useState } from 'react'
import { blockWith } from '#classic/kit/stack/blockWith.tsx'
import { showDrawer } from '#classic/kit/stack/showDrawer.tsx'
import { Button } from '../controls/Button.tsx'
import { Field } from '../controls/Field.tsx'
import { SheetHead } from '../layout/SheetHead.tsx'
import { askReason } from './askReason.tsx'
import { choose } from './choose.tsx'
import { confirm } from './confirm.tsx'
import { defineScreen } from './defineScreen.ts'
import { open } from './open.tsx'
import { showSheet } from './showSheet.ts'
import { type SnackOptions, snack } from './snack.ts'
import { useBusy } from './useLayer.ts'

/**
 * StackSample.tsx imports SheetSample from here, so this import has to stay lazy. A static one
 * would make the two files load each other.
 */
export const sampleScreen = defineScreen<{ title: string }, string>(() => import(`./StackSample.tsx`))

const LONG = 'आज की सारी पर्चियाँ मैनेजर के पास जाँच के लिए भेज दी जाएँगी और उसके बाद बदली नहीं जा सकेंगी।'
/**
 * The type rejects a tone that SnackOptions doesn't know, but a newly added tone has to be listed
 * here by hand.
 */
const tones: SnackOptions['tone'][] = ['plain', 'error', 'success', 'info', 'warning']
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/**
 * `pre` keeps the line breaks. At a 16px font the 60 lines take 60 × 32 = 1920px, more than a
 * phone's screen shows at once.
 */
const Lines = () => <p style={{ lineHeight: 2, whiteSpace: 'pre' }}>{'दिन का हिसाब\n'.repeat(60)}</p>

export function SheetSample({ onAnswer }: { onAnswer: (text: string) => void }) {
  // Handed to useBusy below; an entry whose `busy` count isn't 0 has `mayClose` false.
  const [busy, setBusy] = useState(false)
  useBusy(busy)
  return (
    <div style={{ display: 'grid', gap: 12 }}>
      <SheetHead title="दिन का हिसाब" />
      <Field label="नाम" value="" onChange={() => {}} />
      <Button label="Answer" testId="sheet-answer" onTap={() => onAnswer('from the sheet')} />
      <Button
        label="Open a page over this sheet"
        testId="sheet-open-page"
        onTap={async () => snack(`The page answered: ${await open(sampleScreen, { title: 'Over a sheet' })}`)}
      />
      <Button label={busy ? 'Busy' : 'Make it busy'} testId="sheet-busy" onTap={() => setBusy(!busy)} />
    </div>
  )
}

export default function StackGallery() {
  const [answer, setAnswer] = useState('nothing yet')
  // A layer closed without an answer gives undefined, which String turns into the visible word
  // "undefined", distinct from the "false" of a "no".
  const tell = async (asked: Promise<unknown>) => setAnswer(String(await asked))
  const question = { title: 'भेजें?', text: LONG, yes: 'हाँ, भेजें', no: 'अभी नहीं' }
  // Functions, not promises, so that nothing opens before its tap. Each key is also the button's
  // label and, after `stack-`, its test id: renaming one changes both.
  const asked: Record<string, () => Promise<unknown>> = {
    page: () => open(sampleScreen, { title: 'Over the gallery' }),
    sheet: () => showSheet<string>((close) => <SheetSample onAnswer={close} />, { testId: 'sample-sheet' }),
    'long sheet': () => showSheet(() => <Lines />),
    'sheet with heights': () => showSheet(() => <Lines />, { heights: [0.5, 0.85, 0.95], testId: 'heights' }),
    confirm: () => confirm(question),
    'confirm in a sheet': () => confirm({ ...question, as: 'sheet', danger: true }),
    choose: () =>
      choose({
        title: 'Select Image Source',
        options: ['Camera', 'Gallery'].map((label) => ({ value: label, label })),
      }),
    'ask for a reason': () => askReason({ ...question, label: 'कारण', required: true }),
    drawer: () =>
      showDrawer<string>('Menu', (close) => <Button kind="text" label="From the side" onTap={() => close('menu')} />),
    block: () => blockWith('One second…', pause(1000)),
  }
  return (
    <main style={{ display: 'grid', gap: 8, padding: 16 }}>
      <p data-testid="answer">Answer: {answer}</p>
      {Object.entries(asked).map(([name, ask]) => (
        <Button key={name} label={name} testId={`stack-${name}`} onTap={() => tell(ask())} />
      ))}
      {tones.map((tone) => (
        <Button
          key={tone}
          kind="outlined"
          label={`snack: ${tone}`}
          testId={`snack-${tone}`}
          onTap={() => snack(LONG, { tone })}
        />
      ))}
      <Button
        kind="outlined"
        label="snack with an action"
        onTap={() => snack('एक फ़ोटो हटाई गई', { action: { label: 'वापस लाएँ', onTap: () => setAnswer('undone') } })}
      />
    </main>
  )
}
