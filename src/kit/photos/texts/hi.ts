/*
 * Hindi texts for the photo screens, checked against the type of the English ones when compiled;
 * that import is for types only and loads nothing.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * `notRead` is shown both when a chosen file is empty or a PDF named as a photo, and when cropping
 * or reducing throws, so its words must fit both.
 */
export default {
  selectSource: 'फ़ोटो कहाँ से लें?',
  camera: 'कैमरा',
  gallery: 'गैलरी',
  takePhoto: 'फ़ोटो खींचें',
  retakePhoto: 'फ़ोटो दोबारा खींचें',
  discard: 'हटाएँ',
  chooseSaved: 'फ़ोन में रखी फ़ोटो चुनें',
  openCameraApp: 'फ़ोन का कैमरा ऐप खोलें',
  cameraDenied: 'Brevanto को कैमरे की इजाज़त नहीं है। ब्राउज़र में इस साइट की सेटिंग में इजाज़त दें, या फ़ोटो चुनें।',
  cameraMissing: 'कैमरा नहीं खुला। फ़ोटो चुनें।',
  photoNotTaken: 'फ़ोटो नहीं आई। फिर से खींचें।',
  notRead: 'यह फ़ोटो नहीं खुल रही। JPG, PNG या WebP फ़ोटो चुनें।',
  noRoom: 'फ़ोन में इस फ़ोटो के लिए जगह नहीं है। थोड़ी जगह ख़ाली करके फिर कोशिश करें।',
  cropImage: 'फ़ोटो काटें',
  turn: 'घुमाएँ',
  free: 'जैसा चाहें',
  photoNotLoaded: 'फ़ोटो नहीं खुली',
  photoBroken: 'यह फ़ोटो नहीं दिख रही',
  fileNotLoaded: 'फ़ाइल नहीं खुली',
  share: 'शेयर करें',
  // Nothing is added to `at`: 2 and 5 give 2 / 5, so a position counted from zero would show as 0.
  imageOf: (at: number, count: number) => `फ़ोटो ${at} / ${count}`,
  swipeHint: 'और देखने के लिए खिसकाएँ • ज़ूम के लिए दो उँगलियाँ',
  cropDocument: 'काग़ज़ के किनारे चुनें',
} satisfies SameAs<typeof en>
