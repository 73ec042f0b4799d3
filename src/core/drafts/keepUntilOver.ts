import { reaction, runInAction, when } from 'mobx'
import type { App } from '../App.ts'
import { endAll } from '../async/endAll.ts'
import { JsonFields } from '../json/JsonFields.ts'
import { DelayedSave } from './DelayedSave.ts'
import { typedForms } from './typedForms.ts'
import type { Work } from './Work.ts'

const PAUSE_MS = 500

interface FormUntilOver {
  /** Each person has one draft of each form. */
  readonly form: string
  /** What is typed. What it reads is observed. */
  readonly work: Work
  readonly bringBack: (typed: JsonFields) => void
  /** Whether `bringBack` can bring back all of it. A photo stays behind. */
  readonly isWhole?: () => boolean
  /** Whose it is, where nobody has signed in yet. */
  readonly owner?: string
  /** Whether it was taken or given up, observed. */
  readonly isOver: () => boolean
}

/**
 * Keeps what is typed into a small form on the phone, and begins with it. For what can't be made twice, because the server
 * takes its name or number only once: so it comes back also after a try without an answer, until it is over. All else that
 * is new takes an `Entry`.
 */
export function keepUntilOver(app: App, fields: FormUntilOver): () => void {
  const { form, owner = app.session.getUserId(), work, bringBack, isOver, isWhole = () => true } = fields
  const drafts = typedForms(app)
  const { clock, lifecycle } = app.platform
  const key = `${owner}:${form}`
  const isSameSession = app.session.sameAsNow()
  const untouched = work.text
  const typedNow = () => (isOver() ? untouched : work.text)
  const keep = async () => {
    if (!isSameSession()) return undefined
    if (typedNow() === untouched) return drafts.remove(key)
    await drafts.save(key, { typed: work.read(), savedAt: clock.now().toISOString() })
    return isWhole() ? undefined : false
  }
  const lookBack = async () => {
    void drafts.dropExpired().catch(() => {})
    const lying = await drafts.get(key)
    const typed = lying && new JsonFields(lying).object('typed', (fields) => fields)
    // He has begun anew meanwhile.
    if (!typed || isOver() || typedNow() !== untouched) return
    runInAction(() => bringBack(typed))
  }
  void lookBack().catch(() => {})
  const keeping = new DelayedSave(PAUSE_MS, keep, clock, work)
  const keepNow = () => {
    keeping.soon()
    return keeping.now()
  }
  const hearing = reaction(typedNow, () => (isOver() ? void keepNow().catch(() => {}) : keeping.soon()))
  const stop = endAll([hearing, keeping.saveOnLeaving(lifecycle)])
  return () => {
    stop()
    // The answer may come when the form has gone already, or sign somebody in.
    when(isOver, () => void drafts.remove(key))
  }
}
