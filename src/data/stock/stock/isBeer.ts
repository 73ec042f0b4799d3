/** "Non Beer", "non_beer": all else. */
export const isNonBeer = (category: string): boolean => /non[ _-]?beer/i.test(category)

/** By the name of a category. */
export const isBeer = (category = ''): boolean => /beer|बीयर/i.test(category) && !isNonBeer(category)
