const AMOUNT = /[-−+]?₹\s?[-−]?\d[\d,]*(?:\.\d+)?/g

/** Amounts that go on in another line: whoever reads only the first would take them for another sum. */
export function findBrokenAmounts(place: Element): string[] {
  const found: string[] = []
  const texts = document.createTreeWalker(place, NodeFilter.SHOW_TEXT)
  const range = document.createRange()
  for (let node = texts.nextNode(); node; node = texts.nextNode()) {
    for (const { 0: amount, index } of node.textContent!.matchAll(AMOUNT)) {
      range.setStart(node, index)
      range.setEnd(node, index + amount.length)
      const lines = new Set([...range.getClientRects()].map(({ top }) => Math.round(top)))
      if (lines.size > 1) found.push(`${amount} in “${node.parentElement!.outerHTML.slice(0, 120)}”`)
    }
  }
  return found
}
