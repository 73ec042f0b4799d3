import { reaction, runInAction, when } from 'mobx'
import type { App } from '../App.ts'
import { endAll } from '../async/endAll.ts'
import { JsonFields, type JsonObject } from '../json/JsonFields.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import type { ComparedSave } from '../pending/ComparedSave.ts'
import { type EntryId, keptEntryId } from '../pending/EntryId.ts'
import type { SentOnce } from '../pending/SentOnce.ts'
import { DelayedSave } from './DelayedSave.ts'
import { DraftBox, wholeHoursSince } from './DraftBox.ts'
import type { Work } from './Work.ts'

const HOURS_KEPT = 24
const PAUSE_MS = 500

interface Fields {
  /** Each person has one draft of each form. */
  readonly form: string
  /** What is typed. What it reads is observed. */
  readonly work: Work
  /** `isSent`: it may have arrived, and must come back word for word. */
  readonly bringBack: (typed: JsonFields, isSent: boolean) => void
  /** Whether `bringBack` can bring back all of it. A photo stays behind. */
  readonly isWhole?: () => boolean
}

/** Without `resume` it keeps by itself what has gone out. */
type Sure = Pick<ComparedSave<unknown>, 'saving'> & Partial<Pick<ComparedSave<unknown>, 'keep' | 'before' | 'resume'>>

interface TypedForm extends Fields {
  readonly sure: Sure
}

interface FormUntilOver extends Fields {
  /** Whose it is, where nobody has signed in yet. */
  readonly owner?: string
  /** Whether it was taken or given up, observed. */
  readonly isOver: () => boolean
  /** What the entry is called, where the server could make two of it. */
  readonly once?: SentOnce
}

interface Keeping extends FormUntilOver {
  readonly sure?: Sure
}

interface TypedDraft {
  readonly id: EntryId | ''
  readonly typed: JsonObject
  /** What the server had before it went out. */
  readonly before?: unknown
  readonly savedAt: Date
}

/**
 * Keeps what is typed into a small form on the phone, and begins with it. What was on its way comes back locked, under
 * its own id. The answer ends it.
 */
export function keepTyped(app: App, { sure, ...fields }: TypedForm): () => void {
  const { saving } = sure
  const isOver = () => saving.state === 'saved' || (saving.locked && !sure.resume)
  const { keepNow, end } = keepFields(app, { ...fields, sure, once: saving.once, isOver })
  if (!sure.resume) return end
  saving.comesBack = true
  sure.keep = () => keepNow().catch((error) => AppLogger.error('An entry is sent that the phone can’t keep', error))
  return end
}

/**
 * The same for a form that can't make anything twice, because the server takes its name or number only once. So it comes
 * back also after a try without an answer, until it is over.
 */
export const keepUntilOver = (app: App, fields: FormUntilOver): (() => void) => keepFields(app, fields).end

const keyOf = (app: App, { owner = app.session.getUserId(), form }: Pick<Keeping, 'owner' | 'form'>) =>
  `${owner}:${form}`

const typedForms = (app: App) =>
  new DraftBox<TypedDraft>(app, 'typed_forms', {
    read: (json) => ({
      id: keptEntryId(json.required('text', 'id')),
      typed: json.object('typed', (typed) => typed.json)!,
      // An `Entry` lies in the same box. This one only must not delete what may have arrived.
      before: json.value('before') ?? (json.isTrue('isInDoubt') || undefined),
      savedAt: json.required('dateTime', 'savedAt'),
    }),
    expired: ({ savedAt, before }, now) => before === undefined && wholeHoursSince(savedAt, now) >= HOURS_KEPT,
  })

function keepFields(app: App, { work, bringBack, isOver, isWhole = () => true, once, sure, ...whose }: Keeping) {
  const drafts = typedForms(app)
  const { clock, lifecycle } = app.platform
  const key = keyOf(app, whose)
  const isSameSession = app.session.sameAsNow()
  const untouched = work.text
  const typedNow = () => (isOver() ? untouched : work.text)
  const keep = async () => {
    if (once?.isSentElsewhere || !isSameSession()) return undefined
    if (typedNow() === untouched) return drafts.remove(key)
    const before = sure?.saving.locked ? sure.before : undefined
    await drafts.save(key, { id: once?.id ?? '', typed: work.read(), before, savedAt: clock.now() })
    return isWhole() ? undefined : false
  }
  const lookBack = async () => {
    void drafts.dropExpired().catch(() => {})
    const lying = await drafts.get(key)
    // He has begun anew meanwhile.
    if (!lying || isOver() || typedNow() !== untouched) return
    const { id, typed, before } = lying
    const isSent = before !== undefined
    if (id) once?.bringBack({ id, isSent })
    runInAction(() => {
      bringBack(new JsonFields(typed), isSent)
      if (id && isSent) sure?.resume?.(id, before)
    })
  }
  void lookBack().catch(() => {})
  const keeping = new DelayedSave(PAUSE_MS, keep, clock, work)
  const keepNow = () => {
    keeping.soon()
    return keeping.now()
  }
  const hearing = reaction(
    () => `${typedNow()} ${sure?.saving.locked}`,
    () => (isOver() ? void keepNow().catch(() => {}) : keeping.soon()),
  )
  const stop = endAll([hearing, keeping.saveOnLeaving(lifecycle)])
  const end = () => {
    stop()
    // The answer may come when the form has gone already, or sign somebody in. By then the next one may have begun.
    const isOurs = async () => !once || (await drafts.get(key))?.id === once.id
    when(isOver, () => void isOurs().then((ours) => (ours ? drafts.remove(key) : undefined)))
  }
  return { keepNow, end }
}
