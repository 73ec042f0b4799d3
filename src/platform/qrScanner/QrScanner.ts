export interface QrScanner {
  /** The texts of the QR codes that a live picture shows now. */
  read(picture: HTMLVideoElement): Promise<readonly string[]>
}
