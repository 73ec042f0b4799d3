/*
 * Offers the templates as cards, asks for a shop where the chosen one needs it, and shows the name
 * and the members that the group would get. Taps go to NewChatState, which replaces the preview,
 * and the pane redraws from there without keeping anything itself. The group is made from the foot
 * of the sheet, which reads the same preview.
 */
import { observer } from 'mobx-react-lite'
import { PickField } from '#classic/kit/controls/PickField.tsx'
import { chatRoleName } from '#data/chat/chat/people.ts'
import { GroupIcon, PersonIcon, ShopIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { choose } from '#kit/stack/choose.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './groups.module.css'
import { groupFailure, type NewChatState } from './NewChatState.ts'

/** Ready-made groups, and who will be in the one that is chosen. */
export const TemplatePane = observer(function TemplatePane({ state }: { state: NewChatState }) {
  const bhasha = useApp().get(Bhasha)
  const { known, template, shopId, preview } = state
  // Empty lists stand in while nothing is loaded or no templates can be had, so the code below
  // needs no checks.
  const { templates = [], shops = [] } = known.value ?? {}
  const pickShop = async () => {
    // The id is what gets picked and the name is only its label, so two shops of one name stay
    // apart.
    const options = shops.map(({ id, name }) => ({ value: id, label: name, testId: `new-chat-shop-${id}` }))
    const picked = await choose({ as: 'sheet', title: 'Dukaan', options, ...(shopId && { selected: shopId }) })
    // Closing the choice without picking leaves the former shop and its preview as they are.
    if (picked) state.chooseShop(picked)
  }
  // The shop's name is looked up by its id, so the field has no value until one is chosen. A
  // template for all shops has its preview right after the tap; one that needs a shop gets it only
  // after the shop. A preview without members merely says so: the foot asks for a fresh preview,
  // not for people in it.
  return (
    <div className={styles.templates}>
      <h2 className={shared.soft13}>Pehle-se-bane nuskhe</h2>
      {templates.map((one) => {
        const Icon = one.needsShop ? ShopIcon : GroupIcon
        // Compared by key, so the mark doesn't depend on both being the same object.
        const isChosen = one.key === template?.key
        return (
          <Card key={one.key} {...(isChosen && { line: 'var(--accent)' })}>
            <Row
              lead={<Icon width={24} />}
              title={one.name}
              sub={one.needsShop ? 'Dukaan chunni padegi' : 'Sab dukaanon ka'}
              selected={isChosen}
              testId={`new-chat-template-${one.key}`}
              onTap={() => state.chooseTemplate(one)}
            />
          </Card>
        )
      })}
      {template?.needsShop && (
        <PickField
          label="Dukaan"
          hint="Dukaan"
          value={shops.find(({ id }) => id === shopId)?.name}
          testId="new-chat-shop"
          onTap={pickShop}
        />
      )}
      {preview && (
        <LoadView of={preview} failed={groupFailure(bhasha, preview.failure)}>
          {({ name, members }) => (
            <Card pad={14} testId="new-chat-preview">
              <b>{name}</b>
              <p className={shared.soft13}>{members.length} log andar aayenge</p>
              {members.map((member) => (
                <p key={member.id} className={styles.member}>
                  <PersonIcon width={15} />
                  {member.name} · {chatRoleName(member.role)}
                </p>
              ))}
              {members.length === 0 && (
                <p className={shared.soft13}>Is dukaan par abhi koi nahi mila — group khaali banega.</p>
              )}
            </Card>
          )}
        </LoadView>
      )}
    </div>
  )
})
