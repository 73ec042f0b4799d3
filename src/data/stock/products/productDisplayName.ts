import { withoutSize } from '#data/stock/stock/bottleSize.ts'

interface NamedProduct {
  readonly displayName?: string | undefined
  readonly name: string
  readonly size?: string | undefined
}

/** What a product is called beside its size: "Classic Rum - 750ml" is "Classic Rum". */
export const productDisplayName = ({ displayName, name, size }: NamedProduct): string =>
  displayName || withoutSize(name, size)
