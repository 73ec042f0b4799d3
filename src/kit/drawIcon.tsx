import type { ReactNode, SVGProps } from 'react'

/**
 * An icon from its lines, as high as it is wide. The theme gives it the size and the colour of the text around it: in a
 * long list a browser would spend as long on reading them from each icon as on making it.
 */
export const drawIcon = (lines: ReactNode) => (props: SVGProps<SVGSVGElement>) => (
  // biome-ignore lint/a11y/noSvgWithoutTitle: what the icon stands on has the name, unless it brings one
  <svg viewBox="0 0 24 24" aria-hidden={!props['aria-label'] || undefined} height={props.width} {...props}>
    {lines}
  </svg>
)
