/** Cells hold 750 as well as "750ml". */
export const sizeText = (size: string): string => (/\d$/.test(size) ? `${size}ml` : size)
