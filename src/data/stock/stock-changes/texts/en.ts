/**
 * English wording, with the current count named twice, before once.
 */
export default {
  countShelf: (now: number, before: number) =>
    `In the books now: ${now}, before: ${before}. Count the bottles: if you find ${now}, it is saved.`,
}
