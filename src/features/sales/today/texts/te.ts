/*
 * Telugu wordings for unchecked Day Summaries, held to the type of the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The number of days follows its label, so one day and several read alike.
 */
export default {
  'dq.review.row': 'రోజు లెక్కలో {amt} చదివాము',
  'dq.review.row.no_amount': 'రోజు లెక్క వచ్చింది, అమౌంట్ చదవలేకపోయాం',
  'dq.review.sub': 'ఇంకా సరిచూడలేదు · రోజులు: {d}',
  'dq.review.sub.open': 'ఇంకా సరిచూడలేదు · రోజులు: {d} · మిగిలిన ప్రశ్నలు: {n}',
  'dq.review.sub.day': 'ఇంకా సరిచూడలేదు · రోజులు: 1',
  'dq.review.sub.day_open': 'ఇంకా సరిచూడలేదు · రోజులు: 1 · మిగిలిన ప్రశ్నలు: {n}',
  'dq.review.kul': 'రోజు లెక్క నుంచి చదివినది (సరిచూడలేదు, నమోదైన అమ్మకం కాదు)',
} satisfies SameAs<typeof en>
