import type { Plugin, Rolldown } from 'vite'
import type { VitePWAOptions } from 'vite-plugin-pwa'
import { compressedFiles } from './compressed.ts'
import { filesNamed } from './filesNamed.ts'
import { CLASSIC_DOORS } from './homeChunk.ts'
import { namedFile } from './sourceGraph.ts'

/** Larger files are fetched when somebody first needs them, then kept too. */
const HEAVY_BYTES = 1_000_000
/** So are letters that hardly any phone lacks, or any text has, and the machinery that prints. */
const RARELY_NEEDED = filesNamed('noto-sans', 'latin-ext', 'printThread')
/** And all that only the classic interface needs: as much as the rest of the app, and most people open little of it. */
const classicFiles = new Set<string>()
const MAIN = namedFile('app/main.tsx')

/** Finds the files to which no way leads but through `classicDoors.ts`, wherever their code lies in `src`. */
export const classicFilesNoted = (): Plugin => ({
  name: 'classic-files-noted',
  writeBundle(_options, bundle) {
    const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
    const ofApp = new Set(chunks.filter(({ moduleIds }) => moduleIds.includes(MAIN)))
    for (const { moduleIds, imports, dynamicImports } of ofApp) {
      const next = moduleIds.includes(CLASSIC_DOORS) ? imports : [...imports, ...dynamicImports]
      for (const chunk of chunks) if (next.includes(chunk.fileName)) ofApp.add(chunk)
    }
    for (const file of filesOf(chunks).difference(filesOf(ofApp))) classicFiles.add(file)
  },
})

const filesOf = (chunks: Iterable<Rolldown.OutputChunk>) =>
  new Set([...chunks].flatMap(({ fileName, viteMetadata }) => [fileName, ...(viteMetadata?.importedCss ?? [])]))

/** Makes the app installable, and tells its service worker which files it consists of. */
export const installable: Partial<VitePWAOptions> = {
  strategies: 'injectManifest',
  srcDir: 'src/serviceWorker',
  filename: 'serviceWorker.ts',
  injectRegister: false,
  includeManifestIcons: false,
  integration: {
    // Its own build otherwise reports at length, whatever the main one was told.
    configureCustomSWViteBuild: (build) => {
      build.logLevel = 'error'
    },
  },
  manifest: {
    id: '/',
    name: 'Brevanto',
    short_name: 'Brevanto',
    description: 'The accounts of a shop, page by page.',
    start_url: '/',
    display: 'standalone',
    orientation: 'portrait',
    theme_color: '#0B6E69',
    background_color: '#F5F8F7',
    icons: [
      { src: '/icon-192.png', sizes: '192x192', type: 'image/png' },
      { src: '/icon-512.png', sizes: '512x512', type: 'image/png' },
      { src: '/icon-maskable.png', sizes: '512x512', type: 'image/png', purpose: 'maskable' },
    ],
    share_target: {
      action: '/share-in',
      method: 'POST',
      enctype: 'multipart/form-data',
      params: {
        title: 'title',
        text: 'text',
        url: 'url',
        // Or what a chat can't take would be dropped without a word.
        files: [{ name: 'files', accept: ['*/*'] }],
      },
    },
  },
  injectManifest: {
    globPatterns: ['**/*'],
    globIgnores: [
      'serviceWorker.js',
      'gallery.html',
      '**/*gallery*',
      '**/sqlite3-opfs-async-proxy*',
      ...compressedFiles,
    ],
    maximumFileSizeToCacheInBytes: Number.MAX_SAFE_INTEGER,
    manifestTransforms: [
      (files) => ({
        manifest: files.map((file) =>
          file.size > HEAVY_BYTES || RARELY_NEEDED.test(file.url) || classicFiles.has(file.url)
            ? { ...file, heavy: true }
            : file,
        ),
      }),
    ],
  },
}
