/*
 * Telugu words for a day's account that was read but not yet checked.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The keys are flat strings, dots included. {amt}, {d} and {n} are places for values and must keep
 * their spelling.
 */
export default {
  'dq.review.row': 'రోజు లెక్కలో {amt} చదివాము',
  'dq.review.row.no_amount': 'రోజు లెక్క వచ్చింది, మొత్తం చదవలేకపోయాము',
  'dq.review.sub': 'ఇంకా సరిచూడలేదు · {d} రోజులు',
  'dq.review.sub.open': 'ఇంకా సరిచూడలేదు · {d} రోజులు · {n} ప్రశ్నలు మిగిలాయి',
  'dq.review.kul': 'రోజు లెక్క నుంచి చదివినది (సరిచూడలేదు, నమోదైన అమ్మకం కాదు)',
} satisfies SameAs<typeof en>
