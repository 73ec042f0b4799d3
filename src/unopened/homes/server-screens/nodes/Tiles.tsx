/*
 * Draws the tappable pieces of a page: action tiles, report cards, banners and the floating
 * button. Tiles, cards and button take their texts, icon and colour from their node, whereas the
 * banners come from the provider's loaded document and ignore the node. Taps run through the
 * shared action handler, which turns an action into the callback for the card or button.
 */
import { observer } from 'mobx-react-lite'
import type { CSSProperties } from 'react'
import { ModernFAB } from '#classic/kit/controls/ModernFAB.tsx'
import { parseHexColor } from '#core/text/hexColor.ts'
import { Card } from '#kit/layout/Card.tsx'
import { useApp } from '#l10n/useApp.ts'
import { SDUIProvider } from '#unopened/homes/server-screens/SDUIProvider.ts'
import { NodeIcon } from '../NodeIcon.tsx'
import { useActions } from '../SDUIActionHandler.tsx'
import { keysOf, type NodeProps, SDUINodes } from '../SDUIRenderer.tsx'
import styles from '../tiles.module.css'
import { textIn } from './propsOf.ts'

/** Every child is drawn as a tile, whatever its own type. */
export const SDUIActionTiles = observer(function SDUIActionTiles({ node }: NodeProps) {
  const { isVisible } = useApp().get(SDUIProvider)
  // Filtering comes first so that the keys below are made for the same list and match it by
  // position. Since the tiles are drawn directly and not through SDUINodes, this is where hidden
  // children are left out.
  const tiles = node.children.filter(isVisible)
  const keys = keysOf(tiles)
  return (
    <div className={styles.grid}>
      {tiles.map((tile, at) => (
        <ActionTile key={keys[at]} node={tile} />
      ))}
    </div>
  )
})

export function ActionTile({ node }: NodeProps) {
  // Has no fallback here: without a colour `--tone` isn't set on the tile, and the stylesheet's
  // own rules apply. A report card falls back to navy instead.
  const color = textIn(node, 'color')
  const subtitle = textIn(node, 'subtitle')
  // The hook may stand inside the JSX because it is reached on every render, with no return before
  // it.
  return (
    <Card pad={14} radius={14} shadow testId={`tile-${node.id}`} onTap={useActions().tap(node.action)}>
      <span className={styles.tile} style={{ '--tone': color && parseHexColor(color) } as CSSProperties}>
        <NodeIcon name={textIn(node, 'icon') ?? 'circle'} />
        <b>{textIn(node, 'title')}</b>
        {subtitle !== undefined && <small>{subtitle}</small>}
      </span>
    </Card>
  )
}

/**
 * Unlike the action tiles, these children go through SDUINodes and are drawn by their own types.
 */
export const SDUIReportCards = ({ node }: NodeProps) => (
  <div className={styles.grid}>
    <SDUINodes nodes={node.children} />
  </div>
)

export function SDUIReportCard({ node }: NodeProps) {
  const tone = parseHexColor(textIn(node, 'color'), 'var(--navy)')
  return (
    <Card pad={16} radius={14} shadow testId={`report-${node.id}`} onTap={useActions().tap(node.action)}>
      <span className={styles.tile} style={{ '--tone': tone } as CSSProperties}>
        <i>
          <NodeIcon name={textIn(node, 'icon') ?? 'analytics'} size={22} />
        </i>
        <b>{textIn(node, 'title')}</b>
      </span>
    </Card>
  )
}

/** The document's own banners, one beside the other. */
export const SDUIBannerCarousel = observer(function SDUIBannerCarousel() {
  const actions = useActions()
  // Without a loaded document, or without banners in it, the list is empty and nothing is drawn,
  // not even an empty `ul`. Reading it within the observer brings the banners in once the document
  // arrives.
  const banners = useApp().get(SDUIProvider).config?.banners ?? []
  if (banners.length === 0) return null
  return (
    <ul className={styles.banners}>
      {banners.map(({ title, subtitle, bgColor, textColor, action }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the server may repeat one
        <li key={at}>
          <Card
            pad={16}
            radius={14}
            line={null}
            fill={parseHexColor(bgColor)}
            testId={`banner-${at}`}
            onTap={actions.tap(action)}
          >
            <span className={styles.banner} style={{ color: parseHexColor(textColor) }}>
              <b>{title}</b>
              {subtitle !== undefined && <span>{subtitle}</span>}
            </span>
          </Card>
        </li>
      ))}
    </ul>
  )
})

export function SDUIFabWidget({ node }: NodeProps) {
  const actions = useActions()
  // Serves twice: as the picture, and with spaces for underscores as the button's `name`, so
  // `add_shopping_cart` is passed as "add shopping cart". A node without an icon gets `add` for
  // both.
  const icon = textIn(node, 'icon') ?? 'add'
  return (
    <ModernFAB
      label={textIn(node, 'label') ?? ''}
      name={icon.replaceAll('_', ' ')}
      icon={<NodeIcon name={icon} />}
      testId={`fab-${node.id}`}
      // Without an action it does nothing, but looks the same.
      onTap={actions.tap(node.action) ?? (() => {})}
    />
  )
}
