import { demoId } from '../demo.ts'

export interface Tenant {
  readonly id: string
  readonly name: string
}

const tenant = (name: string): Tenant => ({ id: demoId(name), name })

/** The firm with seven shops, and the new one with a single shop. */
export const BALAJI = tenant('Sri Balaji Wines')
export const LAKSHMI = tenant('Lakshmi Wines')
