import { join } from 'node:path'
import icons from 'unplugin-icons/vite'

const drawIcon = join(import.meta.dirname, '../src/kit/drawIcon.tsx')

/** `~icons/…` as a view. Each icon brings only its own lines: what all have in common weighs more than they do. */
export const drawnIcons = () =>
  icons({
    compiler: {
      extension: 'jsx',
      compiler: (svg) => {
        const lines = svg
          .slice(svg.indexOf('>') + 1, svg.lastIndexOf('<'))
          .replaceAll(' fill="currentColor"', '')
          .replaceAll('fill-rule', 'fillRule')
        return `import { drawIcon } from ${JSON.stringify(drawIcon)}
          export default /* #__PURE__ */ drawIcon(${lines.includes('><') ? `<>${lines}</>` : lines})`
      },
    },
  })
