/**
 * Draws 50 falling rectangles on a canvas, frame by frame, for three seconds. Pieces are placed in
 * shares of the canvas and turned into pixels only when drawn. The caller must use the returned
 * function if the canvas goes away sooner.
 */
const PIECES = 50
const MS = 3000

interface Piece {
  readonly colour: string
  /** Shares of the width and of the height. */
  x: number
  y: number
  readonly drift: number
  readonly fall: number
  readonly size: number
}

/**
 * Pieces start up to half a height above the top edge and so come in one after another. `colours`
 * must not be empty: the `!` only quiets the type check.
 */
const newPiece = (colours: readonly string[]): Piece => ({
  colour: colours[Math.floor(Math.random() * colours.length)]!,
  x: Math.random(),
  y: Math.random() * -0.5,
  drift: (Math.random() - 0.5) * 2,
  fall: Math.random() * 3 + 2,
  size: Math.random() * 10 + 5,
})

/** Lets confetti fall over the whole canvas, once. Answers how it ends early. */
export function throwConfetti(canvas: HTMLCanvasElement, colours: readonly string[]): () => void {
  const { clientWidth: width, clientHeight: height } = canvas
  canvas.width = width
  canvas.height = height
  const paper = canvas.getContext('2d')!
  const pieces = Array.from({ length: PIECES }, () => newPiece(colours))
  const start = performance.now()
  let next = requestAnimationFrame(function draw(now) {
    const done = Math.min((now - start) / MS, 1)
    paper.clearRect(0, 0, width, height)
    if (done === 1) return
    // Fades from 1 to 0.2; halfway it is 0.6.
    paper.globalAlpha = 1 - 0.8 * done
    for (const piece of pieces) {
      piece.x += piece.drift * 0.01
      // `done` makes the fall start at rest and speed up: with a fall of 3, halfway through, a
      // frame adds 0.015 of the height.
      piece.y += piece.fall * 0.01 * done
      if (piece.y > 1.2) continue
      const { colour, x, y, size } = piece
      paper.fillStyle = colour
      paper.fillRect(x * width - size / 2, y * height - 0.35 * size, size, 0.7 * size)
    }
    // `next` holds the latest request, so that cancelling stops the frame still to come.
    next = requestAnimationFrame(draw)
  })
  return () => cancelAnimationFrame(next)
}
