import { idLike } from '#core/ids/uuid.ts'
import type { JsonFields, JsonObject } from '#core/json/JsonFields.ts'

/** A group as the list of chats shows it. */
export type ChatGroup = Readonly<ReturnType<typeof readChatGroup>>

const AVATAR = /^\/api\/chat\/media\/[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i

export const readChatGroup = (group: JsonFields) => ({
  id: group.anyText('id') ?? '',
  name: group.anyText('name') ?? '',
  lastSeq: group.anyWhole('last_seq') ?? 0,
  lastReadSeq: group.anyWhole('last_read_seq') ?? 0,
  unread: group.anyWhole('unread') ?? 0,
  muted: group.isTrue('muted'),
  /** "shop", "dm" for a direct chat, "ops" … */
  kind: group.anyText('kind') ?? 'shop',
  lastBody: group.anyText('last_body') ?? '',
  lastSender: group.anyText('last_sender') ?? '',
  lastAt: group.anyDateTime('last_at'),
  lastMediaKind: group.anyText('last_media_kind') ?? '',
  lastMediaName: group.anyText('last_media_name') ?? '',
  lastHidden: group.isTrue('last_hidden'),
  lastMetadata: group.object('last_metadata', ({ json }) => json, 'skip') ?? {},
  lastActor: (group.anyText('last_actor') ?? '').trim(),
  shopId: group.anyText('shop_id'),
  /** What the shop uses the group for: "sales", "bank_deposit" … */
  operationalProfile: group.anyText('operational_profile') ?? '',
  workspace: group.object('workspace', readChatGroupWorkspace, 'skip'),
  avatarMediaId: group.anyText('avatar_media_id'),
  /** "" unless it is a picture of the chat: any other address would get the user's token. */
  avatarUrl: AVATAR.test(group.anyText('avatar_url') ?? '') ? group.anyText('avatar_url')! : '',
  avatarRevision: group.anyNumber('avatar_revision'),
  pdfControls: group.object('pdf_controls', readChatPdfControls, 'skip'),
})

/** As the server writes it, for the phone's own copy. The server's clock is left out: it would stand still there. */
export const chatGroupJson = (group: ChatGroup): JsonObject => ({
  id: group.id,
  name: group.name,
  last_seq: group.lastSeq,
  last_read_seq: group.lastReadSeq,
  unread: group.unread,
  muted: group.muted,
  kind: group.kind,
  last_body: group.lastBody,
  last_sender: group.lastSender,
  last_at: group.lastAt?.toISOString(),
  last_media_kind: group.lastMediaKind,
  last_media_name: group.lastMediaName,
  last_hidden: group.lastHidden,
  last_metadata: group.lastMetadata,
  last_actor: group.lastActor,
  shop_id: group.shopId,
  operational_profile: group.operationalProfile,
  workspace: group.workspace && { ...group.workspace, shop_ids: group.workspace.shopIds },
  avatar_media_id: group.avatarMediaId,
  avatar_url: group.avatarUrl,
  avatar_revision: group.avatarRevision,
  pdf_controls: group.pdfControls && pdfControlsJson(group.pdfControls),
})

const pdfControlsJson = (controls: ChatPdfControls): JsonObject => ({
  manual_pdf_allowed: controls.manualPdfAllowed,
  intermediate_pdf_allowed: controls.intermediatePdfAllowed,
  pdf_disabled_at: controls.pdfDisabledAt?.toISOString(),
  revision: controls.revision,
  processing_cards_allowed: controls.processingCardsAllowed,
  processing_private_review: controls.processingPrivateReview,
  processing_source_group_id: controls.processingSourceGroupId,
})

/** Several shops that talk in one group. */
export type ChatGroupWorkspace = Readonly<ReturnType<typeof readChatGroupWorkspace>>

export const readChatGroupWorkspace = (workspace: JsonFields) => ({
  scope: workspace.anyText('scope') ?? '',
  label: workspace.anyText('label') ?? '',
  template: workspace.anyText('template') ?? '',
  shopIds: workspace.anyTexts('shop_ids'),
  revision: workspace.anyWhole('revision') ?? 0,
})

/** Which papers a group takes. */
export type ChatPdfControls = Readonly<ReturnType<typeof readChatPdfControls>>

export function readChatPdfControls(controls: JsonFields) {
  const flag = (key: string) => {
    const value = controls.value(key)
    return typeof value === 'boolean' ? value : undefined
  }
  const revision = controls.value('revision')
  const source = controls.value('processing_source_group_id')
  return {
    manualPdfAllowed: flag('manual_pdf_allowed') ?? true,
    intermediatePdfAllowed: flag('intermediate_pdf_allowed') ?? true,
    pdfDisabledAt: controls.anyDateTime('pdf_disabled_at'),
    serverNow: controls.anyDateTime('server_now'),
    revision: typeof revision === 'number' && Number.isFinite(revision) ? Math.trunc(revision) : 0,
    processingCardsAllowed: flag('processing_cards_allowed'),
    processingPrivateReview: controls.isTrue('processing_private_review'),
    processingSourceGroupId: idLike(source) ? source.toLowerCase() : undefined,
  }
}

/** A member, as the receipts of a group tell of him. */
export type ChatMember = Readonly<ReturnType<typeof readChatMember>>

export const readChatMember = (member: JsonFields) => ({
  userId: member.anyText('user_id') ?? '',
  name: member.anyText('name') ?? '',
  lastReadSeq: member.anyWhole('last_read_seq') ?? 0,
  muted: member.isTrue('muted'),
})

/** Without those that he doesn't want to hear of. */
export const unreadTotal = (groups: readonly Pick<ChatGroup, 'unread' | 'muted'>[]): number =>
  groups.reduce((total, { unread, muted }) => total + (muted ? 0 : unread), 0)
