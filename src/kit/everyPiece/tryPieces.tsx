// biome-ignore-all lint/plugin/colourInCode: what the browser has made of the tokens
import axe from 'axe-core'
import type { ComponentType } from 'react'
import { expect, inject, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { languages, languageTags } from '#core/config/languages.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { findBrokenAmounts } from '../findBrokenAmounts.ts'
import { findForgotten } from '../findForgotten.ts'
import { findNarrowTargets } from '../findNarrowTargets.ts'
import { pageStack } from '../stack/PageStack.ts'
import { snacks } from '../stack/snack.ts'
import { testView } from '../testView.tsx'

declare module 'vitest' {
  interface ProvidedContext {
    /** The pages that a change reaches, when only those are to be tried. */
    readonly pages: readonly string[] | undefined
  }
}

const PATIENCE_MS = 30_000

async function show(load: Load) {
  const { default: Page } = await load()
  // The test itself brings no texts, and those of the page came with it only now.
  await textsIn('en').load()
  const view = testView(
    <main>
      <Page />
    </main>,
  )
  await vi.waitFor(() => expect(view.place.querySelector('main')?.textContent).toBeTruthy(), PATIENCE_MS)
  return view
}

// Given signs, each beside a word or a figure that says the same. What else is written has to be readable.
const palest =
  '#ff9800 #f59e0b #ff8f00 #10b981 #9ca3af #9e9e9e #4caf50 #f44336 #3b82f6 #ef4444 #c5e5de #b7791f #e53935 #2e7d32'
const isGiven = (message = '') => palest.includes(/foreground color: (#\w+)/.exec(message)?.[1] ?? 'none')

/** What still grows or fades in is neither as large nor as dark as it will be. */
async function hasArrived(): Promise<void> {
  const isMoving = ({ effect, timeline, playState }: Animation) =>
    playState === 'running' &&
    // A title that folds with the scrolling never ends.
    timeline === document.timeline &&
    effect?.getComputedTiming().endTime !== Infinity
  const moves = document.getAnimations().filter(isMoving)
  if (moves.length === 0) return
  await Promise.allSettled(moves.map(({ finished }) => finished))
  await hasArrived()
}

/** What the edge of a list or the page's foot cuts, one can scroll to. */
async function isAlwaysCovered(target: string): Promise<boolean> {
  const element = document.querySelector(target)
  element?.scrollIntoView({ block: 'center' })
  return element !== null && (await axe.run(element, { runOnly: ['wcag22aa'] })).violations.length > 0
}

/** What keeps people from reading it, hearing it read, or hitting it with a thumb. */
async function findBarriers(place: Element): Promise<string[]> {
  await hasArrived()
  const { violations } = await axe.run(place, {
    runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'],
    // The browser lets the keyboard into whatever scrolls.
    rules: { 'scrollable-region-focusable': { enabled: false } },
  })
  const found: string[] = []
  for (const { id, nodes } of violations) {
    for (const { html, any, all, none, target } of nodes) {
      const message = `${id}: ${[...any, ...all, ...none][0]?.message} ${html.slice(0, 200)}`
      if (!message.includes('partially obscured') || (await isAlwaysCovered(`${target[0]}`))) found.push(message)
    }
  }
  // Its CSS has lost the class, or never had it.
  const unstyled = [...place.querySelectorAll('[class~="undefined"]')].map(({ outerHTML }) => outerHTML.slice(0, 200))
  // What was still loading may have come meanwhile.
  await hasArrived()
  return [...found.filter((text) => !isGiven(text)), ...findNarrowTargets(place), ...unstyled]
}

type Load = () => Promise<{ default: ComponentType }>

const PARTS = 6

/** Tries every sixth page of the gallery, so that the files beside this one run side by side. */
export function tryPieces(part: number): void {
  const changed = inject('pages')
  const pages = Object.entries(
    import.meta.glob<{ default: ComponentType }>(
      '/src/{kit,features,classic/kit,classic/features,unopened}/**/*.gallery.tsx',
    ),
  )
    .filter(([path]) => changed?.includes(path) ?? true)
    .filter((_, at) => at % PARTS === part - 1)

  test.each(pages)('%s fits a narrow phone in every language', async (_, load) => {
    // A phone of 360, a little enlarged.
    await page.viewport(320, 640)
    onTestFinished(() => page.viewport(390, 844))
    const { app, place } = await show(load)
    for (const language of languages) {
      await app.get(Bhasha).change(language)
      await expect.poll(() => document.documentElement.lang).toBe(languageTags[language])
      expect(document.documentElement.scrollWidth, language).toBe(320)
      expect(findBrokenAmounts(place), language).toEqual([])
    }
    // What stands one below the other there has less room side by side.
    await page.viewport(390, 844)
    expect(findBrokenAmounts(place)).toEqual([])
  })

  test.each(pages)('%s can be read, heard and hit by everybody, with all that it opens', async (path, load) => {
    const isUsed = !path.startsWith('/src/unopened/')
    const { place } = await show(load)
    snacks.hide()
    const found = await findBarriers(place)
    for (const button of place.querySelectorAll<HTMLElement>('button:enabled')) {
      button.click()
      await new Promise(requestAnimationFrame)
      // The code of a layer may still have to come.
      const opened =
        pageStack.open.length > 0
          ? await vi.waitUntil(
              () => [...place.querySelectorAll('dialog')].findLast((dialog) => dialog.textContent),
              PATIENCE_MS,
            )
          : place.querySelector('[aria-live] > [data-tone]')
      if (!opened) continue
      const wrong = [...(await findBarriers(opened)), ...(isUsed ? await findForgotten(opened) : [])]
      found.push(...wrong.map((text) => `“${button.textContent}” opens: ${text}`))
      snacks.hide()
      pageStack.closeAll()
      await vi.waitUntil(() => pageStack.entries.length === 0, PATIENCE_MS)
    }
    // The report of a later try names only this.
    expect(found.join('\n')).toBe('')
  })
}
