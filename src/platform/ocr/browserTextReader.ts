import language from '@tesseract.js-data/eng/4.0.0_best_int/eng.traineddata.gz?url'
import { createWorker, OEM, PSM, type Worker } from 'tesseract.js'
import workerPath from 'tesseract.js/dist/worker.min.js?url'
import corePath from 'tesseract.js-core/tesseract-core-simd-lstm.wasm.js?url'
import { slantedLines } from './slantedLines.ts'
import type { ReadText, TextReader } from './TextReader.ts'

/** The engine comes from the app's own server, and is kept by the service worker. */
export function browserTextReader(): TextReader {
  let engine: Promise<Worker> | undefined
  const loaded = () => {
    engine ??= start().catch((failure) => {
      engine = undefined
      throw failure
    })
    return engine
  }
  return {
    load: async () => void (await loaded()),
    readText: async (photo, longestMs) => {
      const worker = await loaded()
      const { promise: late, reject } = Promise.withResolvers<never>()
      const timer = setTimeout(() => reject(new Error('Reading took too long')), longestMs)
      try {
        return await Promise.race([read(worker, photo), late])
      } catch (error) {
        // A run can't be stopped, only its worker.
        engine = undefined
        void worker.terminate()
        throw error
      } finally {
        clearTimeout(timer)
      }
    },
  }
}

async function start(): Promise<Worker> {
  const urlOf = (file: string) => new URL(file, location.href).href
  const worker = await new Promise<Worker>((resolve, reject) => {
    const options = {
      workerPath,
      corePath: urlOf(corePath),
      // It adds the name of a file of its own choice; behind the "#" nobody sees it.
      langPath: `${urlOf(language)}#`,
      workerBlobURL: false,
      cacheMethod: 'none',
      // Some failures it only tells here, and otherwise waits for ever.
      errorHandler: reject,
    }
    createWorker('eng', OEM.LSTM_ONLY, options).then(resolve, reject)
  })
  await worker.setParameters({
    // The usual mode takes a ruled table for a picture, and reads nothing of it.
    tessedit_pageseg_mode: PSM.SPARSE_TEXT,
    tessedit_do_invert: '0',
    user_defined_dpi: '200',
  })
  return worker
}

async function read(worker: Worker, photo: Blob): Promise<ReadText> {
  const { width, height } = await createImageBitmap(photo).then((bitmap) => {
    const size = { width: bitmap.width, height: bitmap.height }
    bitmap.close()
    return size
  })
  const { data } = await worker.recognize(photo, {}, { blocks: true, text: false })
  const found = (data.blocks ?? []).flatMap(({ paragraphs }) => paragraphs.flatMap(({ lines }) => lines))
  const lines = slantedLines(found)
  return { text: lines.map(({ text }) => text).join('\n'), width, height, lines }
}
