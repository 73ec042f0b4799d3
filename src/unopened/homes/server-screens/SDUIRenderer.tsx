import { observer } from 'mobx-react-lite'
import { type FunctionComponent, memo, useEffect, useState } from 'react'
import { CatchFaults } from '#kit/stack/CatchFaults.tsx'
import { useApp } from '#l10n/useApp.ts'
import type { SDUIWidget } from './ScreenDocument.ts'
import { SDUIProvider } from './SDUIProvider.ts'

export interface NodeProps {
  readonly node: SDUIWidget
}

/** By the type that the document names. Nodes hold nodes, so they are put in from outside. */
const registry = new Map<string, FunctionComponent<NodeProps>>()

export function registerNodes(nodes: Readonly<Record<string, FunctionComponent<NodeProps>>>) {
  for (const [type, view] of Object.entries(nodes)) registry.set(type, view)
}

/** Nothing for a type that only a newer app knows. A broken one leaves the page standing. */
const Shown = memo(function Shown({ node }: NodeProps) {
  const View = registry.get(node.type)
  return (
    View && (
      <CatchFaults fallback={(again) => <Broken node={node} again={again} />}>
        <View node={node} />
      </CatchFaults>
    )
  )
})

/** Nothing for who may not see it. */
export const SDUINode = observer(function SDUINode({ node }: NodeProps) {
  const { isVisible } = useApp().get(SDUIProvider)
  return isVisible(node) ? <Shown node={node} /> : null
})

/** Until the server describes it anew. */
function Broken({ node, again }: NodeProps & { again: () => void }) {
  const [broken] = useState(node)
  useEffect(() => {
    if (node !== broken) again()
  }, [node, broken, again])
  return null
}

/** What was typed into a node stays when the server changes the page around it: it is the same by its type and id. */
export function keysOf(nodes: readonly SDUIWidget[]): readonly string[] {
  const seen = new Map<string, number>()
  return nodes.map(({ type, id = '' }) => {
    const name = `${type} ${id}`
    const count = seen.get(name) ?? 0
    seen.set(name, count + 1)
    return `${name} ${count}`
  })
}

/** They ask together who may see them: on a long page a question of each would take longer than many a node itself. */
export const SDUINodes = observer(function SDUINodes({ nodes }: { nodes: readonly SDUIWidget[] }) {
  const { isVisible } = useApp().get(SDUIProvider)
  const keys = keysOf(nodes)
  return nodes.map((node, at) => isVisible(node) && <Shown key={keys[at]} node={node} />)
})
