import type { SVGProps } from 'react'

/** A small shop with an awning, in the colour of its place. */
export const ShopPicture = (props: SVGProps<SVGSVGElement>) => (
  <svg viewBox="0 0 40 36" fill="currentColor" aria-hidden="true" {...props}>
    <path d="M6 18h28v18H6z" opacity=".18" />
    <path d="M9 22h9v14H9z" opacity=".75" />
    <path d="M21 22h10v8H21z" opacity=".45" />
    <path d="M7 5h26l3 9v2a4 4 0 0 1-8 0 4 4 0 0 1-8 0 4 4 0 0 1-8 0 4 4 0 0 1-8 0v-2z" />
    <path d="M13 5h5l-.6 9H12zM23 5h5l1 9h-5.400z" fill="#fff" opacity=".55" />
  </svg>
)
