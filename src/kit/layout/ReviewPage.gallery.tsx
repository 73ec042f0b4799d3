/*
 * Shows a review page with status lines in several tones, a picture drawn on the spot and one that
 * can't be decoded. The drawn picture arrives after the first render, and its `onSeen` brings in
 * the button at the foot.
 */
import { useEffect, useState } from 'react'
import { V2Button } from '../controls/Button.tsx'
import { ReviewPicture } from '../photos/ReviewPicture.tsx'
import { ReviewPage, ReviewStatus } from './ReviewPage.tsx'

/**
 * Holds no bytes, so there is no image to decode. Made once, it stays the same object in every
 * render.
 */
const noPicture = new Blob()

async function drawPage(): Promise<Blob> {
  const canvas = new OffscreenCanvas(600, 800)
  const context = canvas.getContext('2d')!
  context.fillStyle = 'white'
  context.fillRect(0, 0, 600, 800)
  context.fillStyle = 'black'
  context.font = '28px sans-serif'
  // 19 rows, with baselines from 40 to 760, so the last still fits into the height of 800.
  for (let row = 1; row < 20; row++) context.fillText(`${row}   Royal Stag 750   ${row * 3}`, 40, row * 40)
  return canvas.convertToBlob({ type: 'image/png' })
}

/** A page with a picture, one that can't be shown, and how the line tells where it stands. */
export default function ReviewPageGallery() {
  const [picture, setPicture] = useState<Blob>()
  const [isSeen, setIsSeen] = useState(false)
  // `void` keeps the promise from React, which expects an effect to return nothing or a cleanup
  // function.
  useEffect(() => void drawPage().then(setPicture), [])
  return (
    <ReviewPage
      title="Check your reply"
      onBack={() => {}}
      foot={isSeen && <V2Button label="The marked page is right" onTap={() => {}} />}
    >
      <ReviewStatus text="Loading…" busy />
      <ReviewStatus text="Ready to check" />
      {picture && (
        <ReviewPicture
          picture={picture}
          label="The marked page"
          broken="Not available"
          testId="page"
          onSeen={() => setIsSeen(true)}
        />
      )}
      <ReviewPicture picture={noPicture} label="Nothing" broken="Not available right now" testId="broken" />
      <ReviewStatus text="Your answer is with the desk." tone="good" />
      <ReviewStatus text="This has changed meanwhile." tone="bad" />
    </ReviewPage>
  )
}
