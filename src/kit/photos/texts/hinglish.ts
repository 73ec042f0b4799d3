/*
 * The photo texts in Hindi written with Latin letters, under the same keys as the Hindi file and
 * checked against the English type in the same way.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * `noRoom` is the title of a question whose yes button says to try again, so it has to name the
 * trouble and lead up to that button.
 */
export default {
  selectSource: 'Photo kahan se lein?',
  camera: 'Camera',
  gallery: 'Gallery',
  takePhoto: 'Photo kheenchein',
  retakePhoto: 'Photo dobara kheenchein',
  discard: 'Hataayein',
  chooseSaved: 'Phone mein rakhi photo chunein',
  openCameraApp: 'Phone ka camera app kholein',
  cameraDenied:
    'Brevanto ko camera ki ijaazat nahi hai. Browser mein is site ki settings mein ijaazat dein, ya photo chunein.',
  cameraMissing: 'Camera nahi khula. Photo chunein.',
  photoNotTaken: 'Photo nahi aayi. Phir se kheenchein.',
  notRead: 'Yeh photo nahi khul rahi. JPG, PNG ya WebP photo chunein.',
  noRoom: 'Phone mein is photo ke liye jagah nahi hai. Thodi jagah khaali karke phir koshish karein.',
  cropImage: 'Photo kaatein',
  turn: 'Ghumaayein',
  free: 'Jaisa chaahein',
  photoNotLoaded: 'Photo nahi khuli',
  photoBroken: 'Yeh photo nahi dikh rahi',
  fileNotLoaded: 'File nahi khuli',
  share: 'Share karein',
  // Both numbers go in as they come: 1 and 3 give Photo 1 / 3, with no check that `at` lies within
  // `count`.
  imageOf: (at: number, count: number) => `Photo ${at} / ${count}`,
  swipeHint: 'Aur dekhne ke liye khiskaayein • Zoom ke liye do ungliyan',
  cropDocument: 'Kaagaz ke kinaare chunein',
} satisfies SameAs<typeof en>
