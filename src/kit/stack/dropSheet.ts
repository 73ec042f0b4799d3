interface Drop {
  heights: readonly number[] | undefined
  /** The height among `heights` at which the drag began. */
  step: number
  /** How far it was dragged, downwards, and how fast at the end, in pixels for each millisecond. */
  distance: number
  speed: number
  /** In pixels: of the sheet as the finger leaves it, and of the screen. */
  height: number
  screen: number
}

const FLING = 0.5

/** Where a sheet goes when the finger leaves it: to one of its heights, or away. */
export function dropSheet({ heights, step, distance, speed, height, screen }: Drop): number | 'closed' {
  if (!heights) return (speed > FLING && distance > 0) || distance > height / 3 ? 'closed' : 0
  if (speed > FLING) return step === 0 || height / screen < heights[0]! ? 'closed' : step - 1
  if (speed < -FLING) return Math.min(step + 1, heights.length - 1)
  const share = height / screen
  if (share < heights[0]! * 0.75) return 'closed'
  const away = heights.map((one) => Math.abs(one - share))
  return away.indexOf(Math.min(...away))
}
