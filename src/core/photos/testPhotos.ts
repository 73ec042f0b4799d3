interface PhotoOptions {
  /** How much every pixel differs from the next: the more, the larger the file. */
  readonly grain?: number
  readonly type?: string
  readonly quality?: number
}

/** A photo whose four corners differ: red, green, blue and grey, from the upper left in reading order. */
export function testPhoto(width: number, height: number, options: PhotoOptions = {}): Promise<Blob> {
  const { grain = 0, type = 'image/jpeg', quality = 0.9 } = options
  const canvas = new OffscreenCanvas(width, height)
  const context = canvas.getContext('2d')!
  const corners = ['#d00', '#0a0', '#00d', '#888']
  for (const [index, colour] of corners.entries()) {
    context.fillStyle = colour
    context.fillRect(index % 2 ? width / 2 : 0, index > 1 ? height / 2 : 0, width / 2, height / 2)
  }
  if (grain > 0) {
    const pixels = context.getImageData(0, 0, width, height)
    let state = 1
    for (let at = 0; at < pixels.data.length; at++) {
      state = (Math.imul(state, 1103515245) + 12345) & 0x7fffffff
      if (at % 4 < 3) pixels.data[at]! += ((state >> 16) % (2 * grain + 1)) - grain
    }
    context.putImageData(pixels, 0, 0)
  }
  return canvas.convertToBlob({ type, quality })
}

/** Its colour at a place in shares of its width and height, and its size. */
export async function lookAt(photo: Blob, x = 0.25, y = 0.25) {
  const bitmap = await createImageBitmap(photo)
  const { width, height } = bitmap
  const context = new OffscreenCanvas(width, height).getContext('2d')!
  context.drawImage(bitmap, 0, 0)
  const [red = 0, green = 0, blue = 0] = context.getImageData(x * width, y * height, 1, 1).data
  const strongest = Math.max(red, green, blue)
  const colour =
    Math.min(red, green, blue) > strongest / 2 ? 'grey' : { [red]: 'red', [green]: 'green', [blue]: 'blue' }[strongest]
  return { width, height, colour }
}
