/*
 * Lets the user fill in and send a form whose fields the server describes. SDUIFormWidget makes
 * one FormState, loads the stored record if the node names a load_api, and fills the state from
 * it. Form draws the fields and sends them, and FormInput reads and changes one value in that same
 * state. A sending ends as saved, refused or unsure; after an unsure one the typed values stay,
 * and the next sending needs a confirmation.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { PickField } from '#classic/kit/controls/PickField.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { asText } from '#core/json/convert.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField, type FieldProps } from '#kit/controls/Field.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import { useBusy, useWhileOpen } from '#kit/stack/useLayer.ts'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { SDUIMana } from '#unopened/homes/server-screens/SDUIMana.ts'
import { SDUIProvider } from '#unopened/homes/server-screens/SDUIProvider.ts'
import { type FormField, FormState, readFormFields } from '../FormState.ts'
import { useScreen } from '../SDUIContext.ts'
import { Fetched } from '../SDUIManaPatti.tsx'
import type { NodeProps } from '../SDUIRenderer.tsx'
import { useNodeData } from '../useNodeData.ts'
import { textIn } from './propsOf.ts'

const MAY_BE_SAVED = 'This may have been saved. Look before you send it again.'

/**
 * A field type that isn't named here gets undefined, and so the text field's own default.
 */
const KEYBOARDS: Readonly<Record<string, FieldProps['keyboard']>> = { number: 'decimal', phone: 'tel', email: 'email' }

/** A record that is typed in. What is there already comes first: an empty form would wipe it out. */
export const SDUIFormWidget = observer(function SDUIFormWidget({ node }: NodeProps) {
  const app = useApp()
  // Made once, on the first render, so that typed values outlive later ones. A submit_api that
  // changes while the form is open doesn't reach this state.
  const [state] = useState(() => new FormState(app, textIn(node, 'submit_api')))
  useWhileOpen(() => () => state.leave())
  const endpoint = textIn(node, 'load_api')
  // Nothing is cached, since an old copy would be typed over and sent back as the record. Without
  // a load_api there is no request.
  const stored = useNodeData(endpoint ? { endpoint, method: 'GET', cacheMinutes: 0 } : undefined, false)
  const fields = readFormFields(node.props.fields)
  const { value } = stored
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each answer
  useEffect(() => {
    // The record may lie under "data" or be the answer itself: {"data": {"name": "A"}} and
    // {"name": "A"} fill the same field.
    if (value) state.fill(fields, isJsonObject(value.data) ? value.data : value)
  }, [value, state])
  return <Fetched of={stored}>{() => <Form node={node} state={state} fields={fields} />}</Fetched>
})

interface FormProps extends NodeProps {
  state: FormState
  fields: readonly FormField[]
}

const Form = observer(function Form({ node, state, fields }: FormProps) {
  const app = useApp()
  const { close } = useScreen()
  const { notSavedNoNetwork } = useTexts(formTexts)
  const { busy } = state.sending
  useBusy(busy)
  const submit = async () => {
    // The check comes first, so that missing entries are marked even if the node has nowhere to
    // send them.
    if (!state.check(fields) || !textIn(node, 'submit_api')) return
    // An earlier sending may have reached the server without its answer coming back, and a second
    // could then make the record twice. Only a yes goes on.
    if (state.mayBeSaved) {
      const again = { title: 'Send again?', text: MAY_BE_SAVED, yes: 'Send again', no: 'Cancel' }
      if (!(await confirm({ ...again, yesTestId: 'form-again', noTestId: 'form-not-again' }))) return
    }
    const ended = await state.send(fields)
    // Nothing is said here after an unsure end, because the note above the button tells of it. The
    // values are kept.
    if (!ended || ended.end === 'unsure') return
    if (ended.end === 'saved') {
      SnackbarHelper.showSuccess('Saved!', 4000)
      state.clear()
      return close()
    }
    const { answer } = ended
    // Reasons go by rank: errors on fields come before the refusal's own message, and a request
    // that can't have arrived is told as a network matter. If none of these gives words, the
    // general Hindi text is shown.
    const denial = SDUIMana.fromResponse(answer)?.message(app.get(SDUIProvider).role, app.get(ServerClock).now())
    const why = answer.mayHaveArrived ? denial : notSavedNoNetwork
    const words = state.errors.size > 0 ? 'कुछ खाने ठीक करने हैं — नीचे देखिए' : why
    SnackbarHelper.showError(words || 'सेव नहीं हुआ — कृपया दोबारा देखें', 5000)
  }
  // Errors under names that no field bears would have no place to appear, so they are gathered
  // below the fields as "name: text".
  const others = [...state.errors].filter(([name]) => !fields.some((field) => field.name === name))
  return (
    <div className={shared.stack12} data-testid={`form-${node.id}`}>
      {fields.map((field, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the server may name two fields alike
        <FormInput key={`${field.name} ${at}`} field={field} state={state} />
      ))}
      <FormError text={others.map((pair) => pair.join(': ')).join('\n')} />
      <FormError text={state.mayBeSaved && !busy ? MAY_BE_SAVED : undefined} isOpen testId="form-unsure" />
      <CustomButton label="Submit" busy={busy} testId="form-submit" onTap={submit} />
    </div>
  )
})

const FormInput = observer(function FormInput({ field, state }: { field: FormField; state: FormState }) {
  const { name, label, type, options, isRequired } = field
  const value = state.valueOf(name)
  // An error held in the state goes before "Required", which waits until the form has been checked
  // once, so an untouched form isn't full of warnings.
  const error = state.errors.get(name) ?? (state.isChecked && state.isMissing(field) ? 'Required' : undefined)
  const shared = { label, note: isRequired ? '*' : undefined, testId: `field-${name}` }
  if (type === 'dropdown') {
    const pick = async () => {
      const chosen = await choose({
        title: label,
        options: options.map((option, at) => ({ value: at, label: option.label })),
      })
      // The chooser works with positions, so two options with the same value or label stay apart.
      // Position 0 is a valid choice; undefined means that nothing was picked, and the old value
      // stays.
      if (chosen !== undefined) state.change(name, options[chosen]?.value)
    }
    // An unset value is caught first, or an option whose own value is undefined would look chosen.
    const shown = value === undefined ? undefined : options.find((option) => option.value === value)?.label
    return (
      <div>
        <PickField {...shared} value={shown} hint={label} onTap={pick} />
        <FormError text={error} />
      </div>
    )
  }
  return (
    <CustomTextField
      {...shared}
      value={asText(value) ?? ''}
      error={error}
      keyboard={KEYBOARDS[type]}
      lines={type === 'textarea' ? 3 : 1}
      onChange={(text) => state.change(name, text)}
    />
  )
})
