/*
 * Answers `links` calls on a worker with a file's page links.
 */
import { answerCalls } from '#platform/workers/answerCalls.ts'
import { pdfPageLinks } from './pdfPageLinks.ts'

answerCalls({ links: async (file: Blob) => pdfPageLinks(new Uint8Array(await file.arrayBuffer())) })
