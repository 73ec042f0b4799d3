type ChatFlag = 'precheck_auto_document' | 'precheck_review_delivery' | 'upload_once'

/** What the app's configuration decides about messages. Built in, all of it is off. */
export class ChatFlags {
  /** Until the configuration has been read, "off" may be wrong. */
  isKnown = (): boolean => true

  feature = (_flag: ChatFlag): boolean => false

  /** Whether papers that the server can't judge go to the desk, their money held. */
  reviewDelivery = (): boolean => this.feature('precheck_auto_document') && this.feature('precheck_review_delivery')
}
