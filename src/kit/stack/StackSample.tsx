/*
 * A small page for trying out layers: its title comes in as input, "Answer" closes it with a text
 * for whoever opened it, and the other button lays a sheet over it without using that sheet's
 * answer.
 */
import { SheetSample } from '#kit/stack/Stack.gallery.tsx'
import { Button } from '../controls/Button.tsx'
import type { ScreenProps } from './Door.ts'
import { showSheet } from './showSheet.ts'

export default function StackSample({ title, close }: ScreenProps<{ title: string }, string>) {
  return (
    <main style={{ display: 'grid', gap: 8, padding: 16 }}>
      <h1>{title}</h1>
      <Button label="Answer" testId="page-answer" onTap={() => close('from the page')} />
      <Button
        label="Open a sheet over this page"
        testId="page-open-sheet"
        onTap={() => showSheet<string>((answer) => <SheetSample onAnswer={answer} />)}
      />
    </main>
  )
}
