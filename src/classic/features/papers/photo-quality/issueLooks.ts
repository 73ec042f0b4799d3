import type { QualityIssue } from '#data/papers/photo-quality/QualityIssue.ts'
import {
  BlurIcon,
  ContrastIcon,
  DarkIcon,
  FrameIcon,
  ScreenshotIcon,
  SunIcon,
  TiltIcon,
  ZoomInIcon,
} from '#kit/icons.ts'

/** The sign of each, and the texts that help. Two tips are enough for a small sheet. */
export const issueLooks = {
  blurry: { Icon: BlurIcon, tips: ['holdSteady', 'restPhone'] },
  tooDark: { Icon: DarkIcon, tips: ['brighterPlace', 'flashOn'] },
  tooBright: { Icon: SunIcon, tips: ['lessLight', 'flashOff'] },
  noEdges: { Icon: FrameIcon, tips: ['wholePage', 'otherGround'] },
  tooSmall: { Icon: ZoomInIcon, tips: ['closer', 'fillFrame'] },
  tilted: { Icon: TiltIcon, tips: ['holdParallel', 'squareOn'] },
  lowContrast: { Icon: ContrastIcon, tips: ['noGlare', 'evenLight'] },
  likelyScreenshot: { Icon: ScreenshotIcon, tips: ['looksWashedOut', 'shootAgain'] },
} as const satisfies Record<QualityIssue, object>
