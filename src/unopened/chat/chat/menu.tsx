/*
 * Gathers the actions that fit one message, shows them in a sheet and runs the chosen one after
 * the sheet has closed. The words are passed in, so two looks share the same logic, and they also
 * decide whether hiding is offered. Hiding and deleting take one common path: save, ask the user
 * if the outcome stays unknown, then report, provided the group is still current.
 */
import type { FunctionComponent, SVGProps } from 'react'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { responseOf } from '#data/chat/chat/responseOf.ts'
import type { GroupState } from '#features/chat/chat/GroupState.ts'
import { isMine } from '#kit/chat/bubble/BubbleProps.ts'
import { shareMediaFile } from '#kit/chat/cards/shareMediaFile.ts'
import { CopyIcon, DeleteIcon, HiddenIcon, ReplyIcon, ShareIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'

interface EmptyingWords {
  readonly label: string
  readonly sub: string
  /**
   * Without it success is silent. Neither `remove` below has one, so a deletion speaks up just
   * when it is refused.
   */
  readonly done?: string
  readonly failed: string
}

export interface MenuWords {
  readonly reply: string
  readonly share: string
  readonly copy: string
  readonly copied: string
  readonly notCopied: string
  /** Without it nobody can hide a message for himself. */
  readonly hide?: EmptyingWords
  readonly remove: EmptyingWords
}

export const classicMenu: MenuWords = {
  reply: 'Reply',
  share: 'Share / Save',
  copy: 'Copy',
  copied: 'Copy ho gaya',
  notCopied: 'Copy nahi hua',
  hide: {
    label: 'मेरे लिए छुपाएँ',
    sub: 'Sirf aapki screen se — baakiyon ko dikhta rahega',
    done: 'Aapki screen se hata diya — baakiyon ko dikhta rahega',
    failed: 'Chhupa nahi paya',
  },
  remove: {
    label: 'Sabke liye delete',
    sub: 'Record me rehta hai, dikhna band ho jata hai',
    failed: 'Delete nahi ho paya',
  },
}

/**
 * Has no `hide`, so this look offers deletion for everyone but no hiding for oneself.
 */
export const recordMenu: MenuWords = {
  reply: 'जवाब दें',
  share: 'भेजें / सहेजें',
  copy: 'कॉपी',
  copied: 'कॉपी हो गया',
  notCopied: 'कॉपी नहीं हुआ',
  remove: {
    label: 'सबके लिए मिटाएँ',
    sub: 'रिकॉर्ड में रहता है, दिखना बंद हो जाता है',
    failed: 'मिटाया नहीं जा सका',
  },
}

/**
 * One row of the sheet. `id` is both the React key and the end of the test id, so it must be
 * unique within a menu.
 */
interface Entry {
  readonly id: string
  readonly Icon: FunctionComponent<SVGProps<SVGSVGElement>>
  readonly label: string
  readonly sub?: string
  readonly danger?: boolean
  readonly act: () => unknown
}

/** What can be done with one message. */
export async function openOlderMenu(
  app: App,
  group: GroupState,
  message: ChatMessage,
  words: MenuWords,
): Promise<void> {
  const { seq, attachments, body, sendState } = message
  const [attachment] = attachments
  const { hide, remove } = words
  // Hiding and deleting need a message with a positive seq; at 0 neither is offered.
  const isStored = seq > 0
  // A condition that fails leaves false or undefined in its place. Someone else's sent photo
  // without words, under recordMenu, keeps two entries: reply and share.
  const entries: (Entry | false | undefined)[] = [
    sendState === 'sent' && { id: 'reply', Icon: ReplyIcon, label: words.reply, act: () => group.answer(message) },
    attachment && { id: 'share', Icon: ShareIcon, label: words.share, act: () => shareMediaFile(app, attachment) },
    body !== '' && { id: 'copy', Icon: CopyIcon, label: words.copy, act: () => copy(body, words) },
    isStored &&
      hide && { id: 'hide', Icon: HiddenIcon, ...hide, act: () => empty(app, group, message, 'hideForMe', hide) },
    isStored &&
      isMine(message, group.me) && {
        id: 'delete',
        Icon: DeleteIcon,
        ...remove,
        danger: true,
        act: () => empty(app, group, message, 'deleteForEveryone', remove),
      },
  ]
  const shown = entries.filter((entry) => entry !== false && entry !== undefined)
  // No empty sheet is opened for a message that allows nothing.
  if (shown.length === 0) return
  const chosen = await showSheet<Entry>(
    (close) =>
      shown.map((entry) => (
        <Row
          key={entry.id}
          lead={<entry.Icon width={22} height={22} />}
          title={entry.label}
          sub={entry.sub}
          danger={entry.danger ?? false}
          testId={`older-menu-${entry.id}`}
          onTap={() => close(entry)}
        />
      )),
    { label: 'Message ka menu', padding: '8px 0' },
  )
  // A sheet closed without a choice gives nothing to run. The group is checked again because the
  // sheet may have stood open for long.
  if (chosen && group.isCurrent) await chosen.act()
}

/** "Copied" only when the phone has really taken it. */
async function copy(text: string, { copied, notCopied }: MenuWords) {
  // writeText rejects when the browser denies access. Where `navigator.clipboard` is missing
  // altogether, the call throws inside the same try, so both cases end in the failure text.
  try {
    await navigator.clipboard.writeText(text)
    snack(copied, { ms: 4000 })
  } catch {
    snack(notCopied, { tone: 'error' })
  }
}

/** Takes away what a message says. An answer that was lost is looked up, and the user may ask again. */
async function empty(
  app: App,
  group: GroupState,
  message: ChatMessage,
  way: 'deleteForEveryone' | 'hideForMe',
  { label, sub, done, failed }: EmptyingWords,
): Promise<void> {
  const { chat } = group
  // One object serves the first attempt and the dialog's repeat, and it holds the refusal that is
  // read at the end.
  const saving = new SureSave(app)
  const save = () =>
    saving.save(
      async () => responseOf(await chat[way](message)),
      async () => {
        // Tells whether the lost request took effect: a message found hidden proves it did. If
        // nothing is found, the result stays empty and claims neither outcome.
        const now = await chat.lookUp(message)
        return now && { isDone: now.hidden }
      },
    )
  let end = await save()
  if (end === 'unknown') {
    const question = { title: label, text: sub, yes: label, no: 'Rehne do', danger: true, testId: 'older-empty' }
    // A confirmed dialog counts as saved. Otherwise `end` turns falsy and neither message below
    // appears.
    end = (await askSure({ ...question, saving, save })) && 'saved'
  }
  if (!group.isCurrent) return
  if (end === 'saved' && done) snack(done)
  // Reached from the first attempt alone, since the dialog's outcome replaces `end` with 'saved'
  // or a falsy value.
  if (end === 'refused') snack(failureText(app.get(Bhasha), saving.refusal, failed), { tone: 'error' })
}
