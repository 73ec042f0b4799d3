import type { ReactNode, SVGProps } from 'react'

/** An icon from its lines, in the colour of the text around it. */
export const drawIcon = (lines: ReactNode) => (props: SVGProps<SVGSVGElement>) => (
  // biome-ignore lint/a11y/noSvgWithoutTitle: what the icon stands on has the name
  <svg viewBox="0 0 24 24" width="1.2em" height="1.2em" fill="currentColor" {...props}>
    {lines}
  </svg>
)
