import { reaction, runInAction, when } from 'mobx'
import type { App } from '../App.ts'
import { endAll } from '../async/endAll.ts'
import { JsonFields, type JsonObject } from '../json/JsonFields.ts'
import type { ComparedSave } from '../pending/ComparedSave.ts'
import { type EntryId, keptEntryId } from '../pending/EntryId.ts'
import type { SentOnce } from '../pending/SentOnce.ts'
import { SENT_ELSEWHERE } from '../pending/SureSave.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import { DelayedSave } from './DelayedSave.ts'
import { DraftBox, wholeHoursSince } from './DraftBox.ts'

const HOURS_KEPT = 24
const PAUSE_MS = 500

interface Fields {
  /** Each person has one draft of each form. */
  readonly form: string
  /** What is typed, observed. */
  readonly read: () => JsonObject
  readonly bringBack: (typed: JsonFields) => void
}

interface TypedForm extends Fields {
  readonly sure: Pick<ComparedSave<unknown>, 'saving' | 'keep'>
}

interface FormUntilOver extends Fields {
  /** Whose it is, where nobody has signed in yet. */
  readonly owner?: string
  /** Whether it was taken or given up, observed. */
  readonly isOver: () => boolean
  /** What the entry is called, where the server could still make two of it. */
  readonly once?: SentOnce
}

interface Keeping extends Omit<FormUntilOver, 'isOver'> {
  /** Then nothing of it may come back. */
  readonly isOut: () => boolean
  readonly mayKeep?: () => boolean
}

/**
 * Keeps what is typed into a small form on the phone, and begins with it. What has gone out doesn't come back: sent once
 * more, it might be there twice. The answer ends it.
 */
export function keepTyped(app: App, { sure, ...fields }: TypedForm): () => void {
  const { saving } = sure
  const { once } = saving
  sure.keep = async () => {
    if (once.isSentElsewhere) return ApiResponse.notSent(SENT_ELSEWHERE)
    return once.sending()
  }
  const mayKeep = () => {
    if (saving.state === 'refused') once.refused()
    return !once.isSentElsewhere
  }
  return keepFields(app, { ...fields, isOut: () => saving.locked, mayKeep, once })
}

/**
 * The same for a form that can't make anything twice, because the server takes its name or number only once. So it comes
 * back also after a try without an answer, until it is over.
 */
export function keepUntilOver(app: App, { isOver, ...fields }: FormUntilOver): () => void {
  const end = keepFields(app, { ...fields, isOut: isOver })
  const key = keyOf(app, fields)
  return () => {
    end()
    // The answer may come when the form has gone already, or sign somebody in.
    when(isOver, () => void typedForms(app).remove(key))
  }
}

const keyOf = (app: App, { owner = app.session.getUserId(), form }: Pick<Keeping, 'owner' | 'form'>) =>
  `${owner}:${form}`

const typedForms = (app: App) =>
  new DraftBox<{ id: EntryId | ''; typed: JsonObject; savedAt: Date }>(app, 'typed_forms', {
    read: (json) => ({
      id: keptEntryId(json.required('text', 'id')),
      typed: json.object('typed', (typed) => typed.json)!,
      savedAt: json.required('dateTime', 'savedAt'),
    }),
    expired: ({ savedAt }, now) => wholeHoursSince(savedAt, now) >= HOURS_KEPT,
  })

function keepFields(app: App, { read, bringBack, isOut, mayKeep = () => true, once, ...whose }: Keeping) {
  const drafts = typedForms(app)
  const { clock, lifecycle } = app.platform
  const key = keyOf(app, whose)
  const isSameSession = app.session.sameAsNow()
  const untouched = JSON.stringify(read())
  const typedNow = () => (isOut() ? untouched : JSON.stringify(read()))
  const keep = async () => {
    if (!mayKeep() || !isSameSession()) return
    if (typedNow() === untouched) return drafts.remove(key)
    await drafts.save(key, { id: once?.id ?? '', typed: read(), savedAt: clock.now() })
  }
  const lookBack = async () => {
    void drafts.dropExpired().catch(() => {})
    const lying = await drafts.get(key)
    // He has begun anew meanwhile.
    if (!lying || isOut() || typedNow() !== untouched) return
    if (lying.id) once?.bringBack({ id: lying.id, isSent: false })
    runInAction(() => bringBack(new JsonFields(lying.typed)))
  }
  void lookBack().catch(() => {})
  const keeping = new DelayedSave(PAUSE_MS, keep, clock)
  const stopHearing = reaction(typedNow, () => {
    keeping.soon()
    if (isOut()) void keeping.now().catch(() => {})
  })
  return endAll([stopHearing, keeping.saveOnLeaving(lifecycle)])
}
