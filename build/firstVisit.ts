import type { HtmlTagDescriptor, Plugin, Rolldown } from 'vite'
import { namedFile } from './sourceGraph.ts'

const MAIN = namedFile('app/main.tsx')
const LOGIN = namedFile('features/people/login/V2LoginScreen.tsx')
/** Who hasn't chosen a language yet is spoken to in English. */
const TEXTS = ['features/people/login/texts/en.ts', 'l10n/common/texts/en.ts', 'app/texts/en.ts'].map(namedFile)

/**
 * Who comes for the first time will see the login, so its files come beside those of the start. `data-first-visit` also
 * keeps the app's own letters away until the line is free (`kit/theme/fonts.css`).
 */
export const firstVisit = (): Plugin => ({
  name: 'first-visit',
  transformIndexHtml: {
    order: 'post',
    handler: (_html, { bundle, filename }): HtmlTagDescriptor[] => {
      if (!bundle || !filename.endsWith('/index.html')) return []
      const [login, texts] = [[LOGIN], TEXTS].map((modules) => JSON.stringify(laterThanStart(modules, bundle)))
      const children = `if (!navigator.serviceWorker?.controller) {
  document.documentElement.dataset.firstVisit = ''
  for (const href of [...${login}, ...(localStorage.language ? [] : ${texts})]) {
    const kind = href.endsWith('.css') ? { rel: 'preload', as: 'style' } : { rel: 'modulepreload' }
    document.head.append(Object.assign(document.createElement('link'), kind, { href, crossOrigin: '' }))
  }
}`
      return [{ tag: 'script', children, injectTo: 'head' }]
    },
  },
})

function laterThanStart(modules: readonly string[], bundle: Rolldown.OutputBundle): string[] {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
  const withImports = (wanted: readonly string[]) => {
    const found = new Set(chunks.filter(({ moduleIds }) => wanted.some((id) => moduleIds.includes(id))))
    for (const { imports } of found) for (const chunk of chunks) if (imports.includes(chunk.fileName)) found.add(chunk)
    return found
  }
  const later = withImports(modules).difference(withImports([MAIN]))
  return [...later].flatMap(({ fileName, viteMetadata }) =>
    [fileName, ...(viteMetadata?.importedCss ?? [])].map((file) => `/${file}`),
  )
}
