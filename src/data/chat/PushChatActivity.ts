import { makeAutoObservable } from 'mobx'

/** Rises with every push that tells of a chat, whichever it is. */
export class PushChatActivity {
  revision = 0

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  raise() {
    this.revision += 1
  }
}
