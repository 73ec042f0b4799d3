/*
 * Supplies the simplest nodes: two containers that lay out their children, two notes in place of
 * content that the app draws elsewhere, and a button that leads to the sales entry.
 */
import { CustomButton } from '#kit/controls/Button.tsx'
import { ListNote } from '#kit/layout/ListNote.tsx'
import shared from '#kit/theme/shared.module.css'
import styles from '../nodes.module.css'
import { useActions } from '../SDUIActionHandler.tsx'
import { type NodeProps, SDUINodes } from '../SDUIRenderer.tsx'
import { textIn } from './propsOf.ts'

export const Column = ({ node }: NodeProps) => (
  <div className={shared.stack12}>
    <SDUINodes nodes={node.children} />
  </div>
)

export const Row = ({ node }: NodeProps) => (
  <div className={styles.row}>
    <SDUINodes nodes={node.children} />
  </div>
)

/** These are drawn by pages of the app itself. */
export const SDUIProductGrid = () => <ListNote text="Product Grid — rendered by native screen" />
export const SDUIDenominationForm = () => <ListNote text="Denomination form — rendered by native screen" />

export function NativeSalesWizard({ node }: NodeProps) {
  const actions = useActions()
  // The action is put together here from the route alone, always as `navigate` and without
  // arguments. An action on the node itself isn't read.
  const route = textIn(node, 'route') ?? '/sales/entry'
  return (
    <div className={styles.wizard}>
      <CustomButton
        label={textIn(node, 'label') ?? 'Open'}
        testId="sales-wizard"
        onTap={actions.tap({ type: 'navigate', route, args: {} })}
      />
    </div>
  )
}
