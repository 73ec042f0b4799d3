type ScanMode = 'receipt' | 'invoice' | 'bankSlip'
export type ScannerErrorType = 'permissionDenied' | 'cameraUnavailable' | 'outOfMemory' | 'unknown' | 'cancelled'

export interface ScannerConfig {
  readonly mode: ScanMode
  readonly maxPages: number
  /** In pixels: an upright page may be higher. */
  readonly maxWidth: number
}

export const scannerConfigs = {
  bankSlip: { mode: 'bankSlip', maxPages: 1, maxWidth: 1920 },
  receipt: { mode: 'receipt', maxPages: 10, maxWidth: 1920 },
  invoice: { mode: 'invoice', maxPages: 10, maxWidth: 2048 },
} as const satisfies Record<ScanMode, ScannerConfig>

export interface ScannerMetadata {
  readonly pages: number
  /** The phone found the paper's edges by itself. */
  readonly edges: boolean
  readonly enhancements: readonly string[]
}

/** Paths of files on this phone. They belong to whoever asked for the scan. */
export interface ScannerResult {
  readonly success: boolean
  readonly cancelled: boolean
  readonly images: readonly string[]
  /** The same pages before they were cropped. */
  readonly rawImages: readonly string[]
  readonly errorType?: ScannerErrorType
  readonly metadata?: ScannerMetadata
}

const nothing = { success: false, cancelled: false, images: [], rawImages: [] }

export const cancelledScan: ScannerResult = { ...nothing, cancelled: true, errorType: 'cancelled' }

export const failedScan = (errorType: ScannerErrorType): ScannerResult => ({ ...nothing, errorType })

/** The browser's words for what can be mended. */
const KNOWN: readonly [word: string, type: ScannerErrorType][] = [
  ['permission', 'permissionDenied'],
  ['camera', 'cameraUnavailable'],
  ['memory', 'outOfMemory'],
]

export function classifyScannerError(error: unknown): ScannerResult {
  const said = String(error).toLowerCase()
  const [, type = 'unknown'] = KNOWN.find(([word]) => said.includes(word)) ?? []
  return failedScan(type)
}
