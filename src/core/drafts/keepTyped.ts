import { reaction, runInAction } from 'mobx'
import type { App } from '../App.ts'
import { endAll } from '../async/endAll.ts'
import { JsonFields, type JsonObject } from '../json/JsonFields.ts'
import type { ComparedSave } from '../pending/ComparedSave.ts'
import { SENT_ELSEWHERE } from '../pending/SureSave.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import { DelayedSave } from './DelayedSave.ts'
import { DraftBox, wholeHoursSince } from './DraftBox.ts'
import { SentOnce } from './SentOnce.ts'

const HOURS_KEPT = 24
const PAUSE_MS = 500

interface TypedForm {
  /** Each person has one draft of each form. */
  readonly form: string
  readonly sure: Pick<ComparedSave<unknown>, 'saving' | 'keep'>
  /** What is typed, observed. */
  readonly read: () => JsonObject
  readonly bringBack: (typed: JsonFields) => void
}

/**
 * Keeps what is typed into a small form on the phone, and begins with it. What has gone out doesn't come back: sent once
 * more, it might be there twice. The answer ends it.
 */
export function keepTyped(app: App, { form, sure, read, bringBack }: TypedForm): () => void {
  const drafts = new DraftBox<{ id: string; typed: JsonObject; savedAt: Date }>(app, 'typed_forms', {
    read: (json) => ({
      id: json.required('text', 'id'),
      typed: json.object('typed', (typed) => typed.json)!,
      savedAt: json.required('dateTime', 'savedAt'),
    }),
    expired: ({ savedAt }, now) => wholeHoursSince(savedAt, now) >= HOURS_KEPT,
  })
  const { saving } = sure
  const { clock, lifecycle } = app.platform
  const once = new SentOnce(app)
  sure.keep = async () => {
    if (once.isSentElsewhere) return ApiResponse.notSent(SENT_ELSEWHERE)
    return once.sending()
  }
  const key = `${app.session.getUserId()}:${form}`
  const isSameSession = app.session.sameAsNow()
  const untouched = JSON.stringify(read())
  const typedNow = () => (saving.locked ? untouched : JSON.stringify(read()))
  const keep = async () => {
    if (saving.state === 'refused') once.refused()
    if (!isSameSession() || once.isSentElsewhere) return
    if (typedNow() === untouched) return drafts.remove(key)
    await drafts.save(key, { id: once.id, typed: read(), savedAt: clock.now() })
  }
  const lookBack = async () => {
    void drafts.dropExpired().catch(() => {})
    const lying = await drafts.get(key)
    // He has begun anew meanwhile.
    if (!lying || saving.locked || typedNow() !== untouched) return
    once.bringBack({ id: lying.id, isSent: false })
    runInAction(() => bringBack(new JsonFields(lying.typed)))
  }
  void lookBack().catch(() => {})
  const keeping = new DelayedSave(PAUSE_MS, keep, clock)
  const stopHearing = reaction(typedNow, () => {
    keeping.soon()
    if (saving.locked) void keeping.now().catch(() => {})
  })
  return endAll([stopHearing, keeping.saveOnLeaving(lifecycle)])
}
