interface NamedProduct {
  readonly displayName?: string | undefined
  readonly name: string
}

/** What a product is called beside its size: "Classic Rum - 750ml" is "Classic Rum". */
export const productDisplayName = ({ displayName, name }: NamedProduct): string =>
  displayName ||
  name
    .replace(/\s*-\s*\d+(?:\.\d+)?\s*(?:ml|ltr|l)\b/gi, '')
    .replace(/\s*\d+(?:\.\d+)?\s*(?:ml|ltr|l)\b/gi, '')
    .replace(/\s*-\s*$/, '')
    .trim()
