import type { App } from '../App.ts'
import { DraftBox } from '../drafts/DraftBox.ts'
import { JsonFields, type JsonObject, type Read } from '../json/JsonFields.ts'
import { PENDING_WRITES_BOX } from '../session/PuraniAppSafai.ts'
import { keptEntryId } from './EntryId.ts'
import { idsIn, type KeptEntry, olderDay } from './KeptEntry.ts'

/**
 * Where versions before `Entry` have left what is entered in this form. `typed` answers its fields as the form reads them;
 * a `day` among them is that of the entry. Can be deleted in 2028.
 */
export type OlderEntry<E> =
  /** A box of the form's own. `name`: how its keys begin after the person's id; `rest` is all that follows that. */
  | { readonly box: string; readonly name: string; readonly typed?: (draft: JsonFields, rest: string) => JsonObject }
  /** A request that was on its way; the fields are made from it. */
  | { readonly name: string; readonly place: string; readonly typed: (request: E) => JsonObject }
  /** Any other place. `sent` answers what lies there, if it is meant for this form, and `forget` deletes it. */
  | {
      readonly sent: () => Promise<{ readonly json: JsonObject; readonly forget: () => Promise<void> } | undefined>
      readonly typed: (request: E) => JsonObject
    }

interface OlderRules<E> {
  readonly read?: Read<E> | undefined
  readonly photosIn?: ((typed: JsonFields) => readonly string[]) | undefined
}

interface FoundOlder<E, Before> {
  /** undefined: it can't be read. */
  readonly kept: KeptEntry<E, Before> | undefined
  readonly forget: () => Promise<void>
}

export async function olderEntries<E, Before>(
  app: App,
  older: OlderEntry<E>,
  { read = ({ json }) => json as E, photosIn = () => [] }: OlderRules<E>,
): Promise<FoundOlder<E, Before>[]> {
  const found = (text: unknown, forget: () => Promise<void>, readIt: (json: JsonFields) => KeptEntry<E, Before>) => {
    try {
      const json = typeof text === 'string' ? JSON.parse(text) : text
      return { kept: readIt(new JsonFields(json)), forget }
    } catch {
      return { kept: undefined, forget }
    }
  }
  if ('box' in older) {
    const { box: name, typed: typedIn = ({ json }: JsonFields, _rest: string) => json } = older
    const box = new DraftBox<JsonObject>(app, name, {
      read: ({ json }) => json,
      expired: () => false,
      files: (draft) => photosIn(new JsonFields(typedIn(new JsonFields(draft), ''))),
    })
    const start = `${app.session.getUserId()}:${older.name}`
    return (await box.entries(start)).map(([key, draft]) =>
      found(
        draft,
        () => box.remove(key),
        (json) => readOwnDraft(json, typedIn(json, key.slice(start.length))),
      ),
    )
  }
  const readSent = (json: JsonFields) => readRequest<E, Before>(json, read, older.typed)
  if ('sent' in older) {
    const lying = await older.sent()
    return lying ? [found(lying.json, lying.forget, readSent)] : []
  }
  const box = app.platform.boxes.open(PENDING_WRITES_BOX)
  const key = [older.name, app.session.owner, older.place].join('|')
  const text = await box.get(key)
  return text === undefined ? [] : [found(text, () => box.delete(key), readSent)]
}

function readOwnDraft<E, Before>(json: JsonFields, typed: JsonObject): KeptEntry<E, Before> {
  const [savedAt, before] = [json.required('dateTime', 'savedAt'), json.value('before')]
  const isInDoubt = before !== undefined || json.isTrue('isSent')
  const day = olderDay(typed, savedAt)
  const sent = { typed, day, request: undefined, before: idsIn(before) as Before | undefined, since: savedAt }
  const id = keptEntryId(json.text('id') ?? savedAt.toISOString())
  return { id, typed, day, tries: isInDoubt ? [sent] : [], isInDoubt, savedAt }
}

function readRequest<E, Before>(
  json: JsonFields,
  read: Read<E>,
  typedOf: (request: E) => JsonObject,
): KeptEntry<E, Before> {
  const request = json.object('entry', read)
  if (!request) throw new Error('There is no entry in it')
  const [typed, since] = [typedOf(request), json.required('dateTime', 'since')]
  const day = olderDay(typed, since)
  const before = idsIn(json.value('known')) as Before | undefined
  return {
    id: keptEntryId(json.required('text', 'id')),
    ...{ typed, day, isInDoubt: true, savedAt: since },
    tries: [{ typed, day, request, before, since }],
  }
}
