/*
 * Draws the panel for tool, line width and colour. Each tap goes through `pen.choose`, and the
 * pressed state is read back from `pen`, so the panel keeps nothing of its own. A choice counts
 * from the next line on, because `PenState.begin` copies it into the mark. The row of colours is
 * also used by the text editor, with a colour that is not the pen's.
 */
import { observer } from 'mobx-react-lite'
import type { FunctionComponent, SVGProps } from 'react'
import { type PenTool, penTools } from '#core/photos/pen/penMarks.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { ArrowIcon, BlurIcon, CircleIcon, EditIcon, MarkerIcon } from '#kit/icons.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import type { PenState } from './PenState.ts'
import styles from './PenTools.module.css'
import { penColours } from './penColours.ts'

/**
 * Typed by `PenTool`, so a new tool without an icon does not compile.
 */
const ICONS: Record<PenTool, FunctionComponent<SVGProps<SVGSVGElement>>> = {
  pen: EditIcon,
  marker: MarkerIcon,
  circle: CircleIcon,
  arrow: ArrowIcon,
  blur: BlurIcon,
}
/**
 * The size of the dots on the buttons, not of the line. Only the index is chosen, and `PenState`
 * looks it up in `LINE_WIDTHS`: the second dot, 10 wide, gives index 1 and a line of 5.5. Both
 * lists must be equally long.
 */
const DOTS = [5, 10, 15, 20]

/** With what the next line is drawn. */
export const PenTools = observer(function PenTools({ pen }: { pen: PenState }) {
  const { configText } = useApp().get(Bhasha)
  return (
    <footer className={styles.panel}>
      <div className={styles.tools}>
        {penTools.map((tool) => {
          const Icon = ICONS[tool]
          return (
            <Tap
              key={tool}
              className={styles.tool}
              aria-label={configText(`pen.tool.${tool}`)}
              aria-pressed={pen.tool === tool}
              testId={`pen-tool-${tool}`}
              onTap={() => pen.choose({ tool })}
            >
              <Icon />
            </Tap>
          )
        })}
        <span className={styles.line} />
        {DOTS.map((size, lineWidth) => (
          <Tap
            key={size}
            className={styles.width}
            aria-label={`${configText('pen.width')} ${lineWidth + 1}`}
            aria-pressed={pen.lineWidth === lineWidth}
            testId={`pen-width-${lineWidth}`}
            onTap={() => pen.choose({ lineWidth })}
          >
            <span style={{ width: size, height: size }} />
          </Tap>
        ))}
      </div>
      <PenColours
        testId="pen-colours"
        item="pen-colour"
        colour={pen.colour}
        onPick={(colour) => pen.choose({ colour })}
      />
    </footer>
  )
})

interface ColoursProps {
  /**
   * For the whole row, where `item` names the single colours: `pen-colour` gives `pen-colour-0`,
   * `pen-colour-1` and so on.
   */
  testId?: string
  /** What the name of each begins with. */
  item: string
  colour: string
  onPick: (colour: string) => void
}

/**
 * Knows nothing of the pen and is no observer: whoever uses it must read the colour and pass it
 * down again after `onPick`.
 */
export function PenColours({ testId, item, colour, onPick }: ColoursProps) {
  const { configText } = useApp().get(Bhasha)
  return (
    <div className={styles.colours} data-testid={testId}>
      {penColours.map((one, index) => (
        <Tap
          key={one}
          className={styles.colour}
          aria-label={`${configText('pen.colour')} ${index + 1}`}
          aria-pressed={one === colour}
          testId={`${item}-${index}`}
          // The keyboard stays open, and the words in view.
          onPointerDown={(event) => event.preventDefault()}
          onTap={() => onPick(one)}
        >
          <span style={{ background: one }} />
        </Tap>
      ))}
    </div>
  )
}
