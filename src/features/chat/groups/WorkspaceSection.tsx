/*
 * Lets the user set the scope, name and workflow of a group's workspace, and shows what the chosen
 * workflow is for. Values live in the shared workspace form: sheets and the text field write to
 * it, and the section renders again from it. Only the folding of the purpose text is kept here.
 * When disabled, the fields take no taps.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { Button } from '#kit/controls/Button.tsx'
import { PickField } from '#kit/controls/PickField.tsx'
import { choose } from '#kit/stack/choose.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { CountedField } from './CountedField.tsx'
import { GroupSection } from './GroupSection.tsx'
import { groupPurpose, templateName } from './groupPurpose.ts'
import styles from './groups.module.css'
import { groupTexts } from './texts/index.ts'
import type { WorkspaceForm } from './WorkspaceForm.ts'

/**
 * Those offered to everybody, in the order of the sheet.
 */
const TEMPLATES = ['bank_deposits', 'team_discussion']

/** What the group does, and for which part of the firm. */
export const WorkspaceSection = observer(function WorkspaceSection(props: {
  workspace: WorkspaceForm
  disabled: boolean
}) {
  const { workspace, disabled } = props
  const bhasha = useApp().get(Bhasha)
  const t = useTexts(groupTexts)
  const { scope, template } = workspace
  // Built on each render, so the labels follow the language. A scope outside these four finds no
  // label, and its field is left without a value.
  const scopes = [
    { value: 'tenant', label: t.company },
    { value: 'city', label: t.city },
    { value: 'zone', label: t.zone },
    { value: 'cluster', label: t.cluster },
  ]
  // Others can be kept, but no longer chosen.
  const templates = [...new Set([...TEMPLATES, template])].map((value) => {
    // The set drops a repeat: with "bank_deposits" in the form there are two options, with a
    // template not listed above there are three, the current one last.
    return { value, label: templateName(bhasha, value) }
  })
  const pickScope = async () => {
    // Nothing picked leaves the scope as it was.
    const picked = await choose({ title: t.scope, options: scopes, selected: scope, as: 'sheet' })
    if (picked) workspace.setScope(picked)
  }
  const pickTemplate = async () => {
    // The form keeps the value, not the label, so the stored template does not depend on the
    // language.
    const picked = await choose({ title: t.workflow, options: templates, selected: template, as: 'sheet' })
    if (picked) workspace.setTemplate(picked)
  }
  // Follows the template at once. One without a text gets no preview.
  const purpose = groupPurpose(bhasha, template)
  return (
    <GroupSection testId="group-section-workspace">
      <PickField
        label={t.scope}
        value={scopes.find(({ value }) => value === scope)?.label}
        hint={t.scope}
        testId="workspace-scope"
        onTap={disabled ? undefined : pickScope}
      />
      <CountedField
        label={t.teamName}
        value={workspace.label}
        disabled={disabled}
        testId="workspace-label"
        onChange={workspace.setLabel}
      />
      <PickField
        label={t.workflow}
        value={templateName(bhasha, template)}
        hint={t.workflow}
        testId="workspace-template"
        onTap={disabled ? undefined : pickTemplate}
      />
      {purpose && <Purpose text={purpose} />}
    </GroupSection>
  )
})

/**
 * Shows the purpose with a button to unfold it. The whole text is rendered either way; only the
 * data-cut attribute changes, present as an empty string while folded and absent when its value is
 * undefined.
 */
function Purpose({ text }: { text: string }) {
  // Stays as it is when another template brings another text, because the component is not mounted
  // anew.
  const [isWhole, setWhole] = useState(false)
  const { showMore } = useTexts(salesTexts)
  const { showLess } = useTexts(groupTexts)
  return (
    <div data-testid="workspace-description-preview">
      <p
        className={`${shared.soft14} ${styles.purpose}`}
        data-cut={isWhole ? undefined : ''}
        data-testid="workspace-description-text"
      >
        {text}
      </p>
      <div className={styles.more}>
        <Button
          kind="text"
          look="v2"
          label={isWhole ? showLess : showMore}
          testId="workspace-description-toggle"
          onTap={() => setWhole(!isWhole)}
        />
      </div>
    </div>
  )
}
