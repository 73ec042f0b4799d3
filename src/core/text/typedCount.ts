/** Whole pieces, as somebody has typed them: "12". An empty field is undefined: nobody has counted, and a 0 would empty the shelf. */
export const typedCount = (text: string): number | undefined => (/^\s*\d+\s*$/.test(text) ? Number(text) : undefined)
