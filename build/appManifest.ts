import type { Plugin } from 'vite'
import type { VitePWAOptions } from 'vite-plugin-pwa'
import { compressedFiles } from './compressed.ts'
import { filesNamed } from './filesNamed.ts'

/** Larger files are fetched when somebody first needs them, then kept too. */
const HEAVY_BYTES = 1_000_000
/** So are letters that hardly any phone lacks, or any text has, and the machinery that prints. */
const RARELY_NEEDED = filesNamed('noto-sans', 'latin-ext', 'printThread')
/** And all that the classic interface consists of: as much as the rest of the app, and most people open little of it. */
const CLASSIC = /\/src\/classic\//
const classicFiles = new Set<string>()

/** Finds the files of the classic interface by what they hold. */
export const classicFilesNoted = (): Plugin => ({
  name: 'classic-files-noted',
  writeBundle(_options, bundle) {
    for (const file of Object.values(bundle)) {
      if (file.type !== 'chunk' || !file.moduleIds.some((id) => CLASSIC.test(id))) continue
      for (const one of [file.fileName, ...(file.viteMetadata?.importedCss ?? [])]) classicFiles.add(one)
    }
  },
})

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
