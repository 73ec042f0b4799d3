import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { PuraniAppSafai } from '#core/session/PuraniAppSafai.ts'
import type { Database, DatabaseForm, SqlStatement } from '#platform/database/Databases.ts'
import type { Platform } from '#platform/Platform.ts'
import { type ChatMessage, chatMessageJson, readChatMessage } from './ChatMessage.ts'

const NAME = 'brevanto_chat_history.db'
const KEPT = 120
const WRITE_EVERY_MS = 500

const FORM: DatabaseForm = {
  version: 1,
  create: [
    'CREATE TABLE chat_history (group_id TEXT NOT NULL, seq INTEGER NOT NULL, json TEXT NOT NULL, PRIMARY KEY (group_id, seq))',
  ],
  upgrade: () => [],
}

/** What is to be written of one group. */
interface Changes {
  /** Everything else goes. */
  isWhole: boolean
  readonly messages: Map<number, ChatMessage>
}

/**
 * The last messages of each group, so that it opens with them before the server answers. They belong to one person;
 * nobody else on this phone gets them. Nothing here ever fails towards the caller.
 */
export class ChatHistory extends InApp {
  private readonly session = this.app.session
  private readonly phone: Platform
  private readonly clock = this.app.platform.clock
  private readonly cleanUp = this.app.get(PuraniAppSafai)
  private readonly changes = new Map<string, Changes>()
  private opening: Promise<Database> | undefined
  private database: Database | undefined
  private cancelWrite: (() => void) | undefined

  constructor(app: App) {
    super(app)
    this.phone = app.platform
    app.platform.lifecycle.onLeaving(() => void this.flush())
  }

  /**
   * Observable. A window that is opened while an old one is still closing gets the files a moment later: only then
   * `load` finds what lies in them.
   */
  get isOnDisk(): boolean {
    return this.database?.kept === 'file'
  }

  /** Oldest first. */
  async load(groupId: string, generation: number): Promise<readonly ChatMessage[]> {
    const key = this.keyOf(groupId, generation)
    if (!key) return []
    try {
      await this.flush()
      const database = await this.open()
      const rows = await database.all<{ json: string }>(
        'SELECT json FROM chat_history WHERE group_id = ? ORDER BY seq',
        [key],
      )
      return rows.flatMap(({ json }) => readStored(json) ?? [])
    } catch (error) {
      AppLogger.error('The history of a chat could not be read', error)
      return []
    }
  }

  /** Remembers new and changed messages, a little later. */
  put(groupId: string, messages: readonly ChatMessage[], generation: number): void {
    this.note(groupId, messages, generation, false)
  }

  /** From now on these are the whole history of the group; none of them clears it. */
  replace(groupId: string, messages: readonly ChatMessage[], generation: number): void {
    this.note(groupId, messages, generation, true)
  }

  /** Writes at once what waits. */
  async flush(): Promise<void> {
    this.cancelWrite?.()
    this.cancelWrite = undefined
    const statements = [...this.changes].flatMap(([key, changes]) => statementsFor(key, changes))
    this.changes.clear()
    if (!statements.length) return
    try {
      await (await this.open()).batch(statements)
    } catch (error) {
      AppLogger.error('The history of a chat could not be written', error)
    }
  }

  private note(groupId: string, messages: readonly ChatMessage[], generation: number, isWhole: boolean) {
    const key = this.keyOf(groupId, generation)
    if (!key || (!messages.length && !isWhole)) return
    const known = isWhole ? undefined : this.changes.get(key)
    const changes = known ?? { isWhole, messages: new Map() }
    for (const message of messages) if (message.seq > 0) changes.messages.set(message.seq, message)
    this.changes.set(key, changes)
    this.cancelWrite ??= this.clock.after(WRITE_EVERY_MS, () => void this.flush())
  }

  /** All groups of somebody who never comes back. */
  async deleteAllOf(owner: string): Promise<void> {
    const database = await this.open()
    await database.run('DELETE FROM chat_history WHERE substr(group_id, 1, length(?1)) = ?1', [`${owner}/`])
  }

  /** Nothing for a session that has ended, or one without a tenant. */
  private keyOf(groupId: string, generation: number): string | undefined {
    const { owner } = this.session
    const isWhole = generation === this.session.generation && owner && !owner.startsWith('/')
    return isWhole ? `${owner}/${groupId}` : undefined
  }

  private open(): Promise<Database> {
    this.opening ??= this.openAnew()
    return this.opening
  }

  private async openAnew(): Promise<Database> {
    try {
      await this.cleanUp.kholneSePehle(`db:${NAME}`)
      this.database = await this.phone.database.open(NAME, FORM)
      return this.database
    } catch (error) {
      this.opening = undefined
      throw error
    }
  }
}

function statementsFor(key: string, { isWhole, messages }: Changes): SqlStatement[] {
  const newest = [...messages.values()].sort((a, b) => a.seq - b.seq).slice(-KEPT)
  const seqs = newest.map(({ seq }) => seq)
  const trim: SqlStatement = isWhole
    ? [`DELETE FROM chat_history WHERE group_id = ? AND seq NOT IN (${seqs.map(() => '?').join(', ')})`, [key, ...seqs]]
    : [
        `DELETE FROM chat_history WHERE group_id = ?1 AND seq <=
         (SELECT seq FROM chat_history WHERE group_id = ?1 ORDER BY seq DESC LIMIT 1 OFFSET ${KEPT})`,
        [key],
      ]
  const write = newest.map(
    (message): SqlStatement => [
      'INSERT OR REPLACE INTO chat_history VALUES (?, ?, ?)',
      [key, message.seq, JSON.stringify(chatMessageJson(message))],
    ],
  )
  return [...write, trim]
}

/** One damaged row costs only itself. */
function readStored(json: string): ChatMessage | undefined {
  try {
    return readChatMessage(new JsonFields(JSON.parse(json)))
  } catch {
    return undefined
  }
}
