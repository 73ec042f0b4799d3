/**
 * The English sentences for giving cash to a colleague or asking for it, with functions where a
 * button name or a time goes in; the other languages are checked against this object's type.
 */
export default {
  giveOrAsk: 'Give cash, or ask for it',
  handoverExplained: (button: string) =>
    `First give the cash, then tap «${button}». From then on it stands in their name.`,
  /** `button` is what the other person taps on another phone. */
  nobodyAsks: (button: string) =>
    `Nobody is asking you for cash now. Whoever takes cash from you first taps «${button}» on their own phone.`,
  timeLeft: (time: string) => `Time left ${time}`,
  requestsDidNotLoad: "The requests couldn't be loaded.",
  requestSent: 'Request sent — the cash comes to you as soon as it is accepted',
  personGone: 'This person is not in the team any more. Choose somebody else.',
}
