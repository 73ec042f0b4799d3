/**
 * As wide and as high as the browser would draw this picture, without drawing it. undefined: it shows nothing of these
 * bytes.
 */
export type PictureSize = (picture: Blob) => Promise<{ readonly width: number; readonly height: number } | undefined>
