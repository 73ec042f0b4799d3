/*
 * Draws the head of an open group from the state that `useGroup` gives: title, subtitle, avatar, a
 * tap that opens the details, and a row of buttons. The buttons come from the parts that have
 * joined the group, merged with the theme picker. As an observer it draws again when state it has
 * read changes, for example once the members have arrived.
 */
import { observer } from 'mobx-react-lite'
import { Fragment } from 'react'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { avatarOfGroup } from '#kit/avatar/avatarOfGroup.ts'
import { V2ChatAvatar } from '#kit/avatar/V2ChatAvatar.tsx'
import { SaleChatThemePicker } from '#kit/chat/composer/SaleChatThemePicker.tsx'
import { SaleChatHeader } from '#kit/chat/SaleChatHeader.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { headerLine } from './headerLine.ts'
import { useGroup } from './useGroup.ts'
import { writingTexts } from './writing/texts/index.ts'

/** Who one writes with, and the buttons that subjects have put there. */
export const GroupHeader = observer(function GroupHeader({ onBack }: { onBack: (() => void) | undefined }) {
  const state = useGroup()
  const bhasha = useApp().get(Bhasha)
  const { teamDiscussion, contactInfo, groupInfo } = useTexts(chatTexts)
  const { you } = useTexts(commonTexts)
  const { andMore, salesGroup } = useTexts(writingTexts)
  const { group, people, me, name, title, parts } = state
  const { peer, info } = people
  // Until the server has told who belongs to the group, `info` is undefined and the line is made
  // from an empty list of members.
  const subtitle = headerLine(
    { group, name, title, members: info?.members ?? [], me, peer, isAccounts: state.opened.hisaabWala },
    { role: (role) => roleLabel(bhasha, role), you, andMore, salesGroup, discussion: teamDiscussion },
  )
  const looks = { name: 'looks', at: 0, draw: () => <SaleChatThemePicker /> }
  const others = parts.flatMap(({ name, button }) => (button ? { name, ...button } : []))
  // The spread has made a new array, so sorting in place leaves `state.parts` alone. Parts at 20
  // and 10 end up as 0, 10, 20 with the picker first; equal numbers keep the order in which the
  // parts joined.
  const buttons = [looks, ...others].sort((one, other) => one.at - other.at)
  return (
    <SaleChatHeader
      title={title}
      subtitle={subtitle}
      avatar={
        <V2ChatAvatar
          {...avatarOfGroup(info ? { ...group, avatarUrl: info.avatar?.url ?? '' } : group)}
          name={title}
          size={38}
        />
      }
      onBack={onBack}
      details={{ hint: group.kind === 'dm' ? contactInfo : groupInfo, onTap: () => void state.showDetails() }}
      actions={buttons.map(({ name, draw }) => <Fragment key={name}>{draw()}</Fragment>)}
    />
  )
})
