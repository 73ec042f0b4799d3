import { nextTask } from '#core/async/nextTask.ts'
import { pageStack } from './stack/PageStack.ts'

type Control = HTMLButtonElement | HTMLInputElement | HTMLTextAreaElement

const FIELDS = ':is(input, textarea):enabled:not([inputmode=search], [type=file], [readonly])'
const BUTTONS = 'fieldset button:enabled:not([aria-expanded])'

/** What stands in the fields, and what is chosen. */
export const entered = (layer: Element): string => {
  const fields = [...layer.querySelectorAll<HTMLInputElement>('input:not([type=file]), textarea')]
  const choices = [...layer.querySelectorAll('fieldset :is([aria-pressed=true], [aria-checked=true])')]
  return [
    ...fields.map(({ value, checked, type }) => (/^(checkbox|radio)$/.test(type) ? String(checked) : value)),
    ...choices.map(({ textContent }) => textContent),
  ].join(' | ')
}

/** React hears of a letter only when the field hasn't heard of it before. */
function type(field: Control, text: string) {
  const kind = field instanceof HTMLTextAreaElement ? HTMLTextAreaElement : HTMLInputElement
  Object.getOwnPropertyDescriptor(kind.prototype, 'value')!.set!.call(field, text)
  field.dispatchEvent(new Event('input', { bubbles: true }))
}

function change(control: Control) {
  if (control instanceof HTMLButtonElement || /^(checkbox|radio)$/.test(control.type)) control.click()
  else type(control, control.value === '7' ? '8' : '7')
}

/**
 * For tests: taps every control of the topmost layer, and names those whose change its forms don't hand over as their
 * work. A notification that is tapped would take it away without a question.
 */
export async function findForgotten(layer: Element): Promise<string[]> {
  const entry = pageStack.open.at(-1)
  const found: string[] = []
  if (!entry?.works.length) return found
  const worked = () => entry.works.map(({ text }) => text).join()
  // Buttons may filter the fields away.
  for (const control of [FIELDS, BUTTONS].flatMap((kind) => [...layer.querySelectorAll<Control>(kind)])) {
    if (!control.isConnected || control.matches(':disabled')) continue
    const [before, worksBefore] = [entered(layer), worked()]
    change(control)
    await nextTask()
    // A list to choose from.
    while (entry.isOpen && pageStack.open.at(-1) !== entry) pageStack.close(pageStack.open.at(-1)!)
    if (!entry.isOpen) break
    const isForgotten = entered(layer) !== before && worked() === worksBefore
    if (isForgotten) found.push(`Not in the form's work: ${control.dataset.testid ?? control.textContent}`)
  }
  return found
}
