/*
 * Decides what one chat message allows and carries it out: answering, copying its text and showing
 * its receipts. The getters are worked out afresh at each read from the message and the group, so
 * the object keeps no state that could grow stale. openMenu builds its entries from them, waits
 * for the choice and then runs the matching action; a row can also use the same getters directly
 * for its gestures.
 */
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { idLike } from '#core/ids/uuid.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { displayText } from '#data/chat/chat/notices/displayText.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { isMine } from '#kit/chat/bubble/BubbleProps.ts'
import { type MenuEntry, openMessageMenu } from '#kit/chat/openMessageMenu.tsx'
import { CopyIcon, InfoIcon, ReplyIcon } from '#kit/icons.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { copyText } from '#platform/copyText.ts'
import { messageInfoScreen } from './doors.ts'
import type { GroupState } from './GroupState.ts'

/** What can be done with one message, by menu, swipe or tick. */
export class MessageActions extends InApp {
  private readonly group: GroupState
  private readonly message: ChatMessage

  constructor(app: App, group: GroupState, message: ChatMessage) {
    super(app)
    this.group = group
    this.message = message
  }

  get hasMenu(): boolean {
    return this.isThere && idLike(this.message.id)
  }

  /**
   * Being sent isn't enough: the message must also be one's own and have a `seq` above 0.
   */
  get hasInfo(): boolean {
    return this.isThere && this.message.seq > 0 && isMine(this.message, this.group.me)
  }

  /**
   * Answers undefined rather than a function that does nothing, so that the menu and the swipe can
   * tell that no answer is possible.
   */
  get reply(): (() => void) | undefined {
    return this.isThere ? () => this.group.answer(this.message) : undefined
  }

  /**
   * An arrow property, as is openMenu, because MessageRow hands both on without calling them on
   * this object.
   */
  showInfo = async (): Promise<void> => {
    await open(messageInfoScreen, { message: this.message, group: this.group })
  }

  openMenu = async (bubble: Element): Promise<void> => {
    // The timeline stays paused while the menu is open. `goOn` comes before the check of the group
    // below, so the pause also ends when the group was closed meanwhile.
    const goOn = this.group.timeline.pause()
    const chosen = await openMessageMenu(this.bhasha.of(chatTexts).message, {
      bubble,
      alignRight: isMine(this.message, this.group.me),
      entries: this.entries,
    })
    goOn()
    if (!this.group.isCurrent) return
    // `reply` is read again after the wait: if the message has been hidden meanwhile, nothing
    // happens.
    if (chosen === 'reply') this.reply?.()
    if (chosen === 'info') await this.showInfo()
    if (chosen === 'copy') await this.copy()
  }

  private get entries(): readonly MenuEntry[] {
    const { configText } = this.bhasha
    const entries: (MenuEntry | false)[] = [
      this.reply !== undefined && {
        id: 'reply',
        Icon: ReplyIcon,
        label: configText('group.reply'),
        testId: 'v2-reply-action',
      },
      this.text !== '' && { id: 'copy', Icon: CopyIcon, label: configText('group.copy'), testId: 'v2-copy-action' },
      this.hasInfo && {
        id: 'info',
        Icon: InfoIcon,
        label: this.bhasha.of(chatTexts).messageInfo,
        testId: 'v2-message-info-action',
      },
    ]
    return entries.filter((entry) => entry !== false)
  }

  private async copy() {
    if (await copyText(this.text)) snack(this.bhasha.configText('group.copied'), { ms: 1200 })
    else snack(this.bhasha.configText('group.not_copied'), { tone: 'error' })
  }

  /**
   * Trimmed, so a text of mere spaces counts as none and gets no copy entry.
   */
  private get text(): string {
    return displayText(this.message, this.bhasha).trim()
  }

  private get isThere(): boolean {
    return !this.message.hidden && this.message.sendState === 'sent'
  }

  private get bhasha(): Bhasha {
    return this.app.get(Bhasha)
  }
}
