import type { CSSProperties } from 'react'

/** The colour by which a piece says how things stand. */
export const toned = (tone: string) => ({ '--tone': tone }) as CSSProperties
