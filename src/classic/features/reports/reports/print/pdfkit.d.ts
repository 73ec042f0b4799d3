/** As much of it as is used here. Its own types are of an older version. */
declare module 'pdfkit' {
  export class PDFDocument {
    constructor(options: {
      size: readonly [number, number]
      margin: number
      autoFirstPage: boolean
      info: Record<string, string | Date>
    })
    registerFont(name: string, file: Uint8Array): this
    font(name: string): this
    fontSize(points: number): this
    widthOfString(text: string): number
    /** Without a width it neither wraps nor adds a page. `y` is the line on which the letters stand. */
    text(text: string, x: number, y: number, options: { lineBreak: false; baseline: 'alphabetic' }): this
    addPage(): this
    save(): this
    restore(): this
    rotate(degrees: number, options: { origin: readonly [number, number] }): this
    rect(x: number, y: number, width: number, height: number): this
    moveTo(x: number, y: number): this
    lineTo(x: number, y: number): this
    lineWidth(points: number): this
    stroke(colour: string): this
    fill(colour: string): this
    fillColor(colour: string): this
    end(): void
  }
  export function registerStdFonts(...fonts: readonly object[]): void
}

declare module 'pdfkit/output' {
  import type { PDFDocument } from 'pdfkit'
  export function toBlob(document: PDFDocument): Promise<Blob>
}

declare module 'pdfkit/standard-fonts/*' {
  const font: object
  export default font
}
