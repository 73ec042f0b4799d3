/** By the name of a category. "Non Beer" is none. */
export function isBeer(category = ''): boolean {
  const name = category.toLowerCase()
  return name.includes('beer') && !/non[- ]?beer/.test(name)
}
