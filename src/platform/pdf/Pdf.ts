/** Reads PDFs on the phone. */
export interface Pdf {
  /** Rejects when the file can't be read. Close what is opened: it holds a worker. */
  open(file: Blob): Promise<OpenPdf>
}

export interface OpenPdf {
  readonly pageCount: number
  /** At 72 dots per inch. */
  size(page: number): Promise<{ readonly width: number; readonly height: number }>
  /** `page` from 1; 72 dots per inch are the page's own size. */
  draw(page: number, dotsPerInch: number): Promise<Blob>
  close(): Promise<void>
}
