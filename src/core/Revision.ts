import { actionBound, makeObservable, observable } from 'mobx'

/** Rises when something has changed, for whoever shows it and should ask anew. Each subject has a class of its own. */
export abstract class Revision {
  revision = 0

  constructor() {
    makeObservable(this, { revision: observable, raise: actionBound })
  }

  raise() {
    this.revision += 1
  }
}
