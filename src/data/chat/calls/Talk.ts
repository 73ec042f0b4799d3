import { makeAutoObservable } from 'mobx'

/** Whether a call is on: all that a page needs to know of calls before their code is there. */
export class Talk {
  isOn = false

  constructor() {
    makeAutoObservable(this)
  }

  become(isOn: boolean) {
    this.isOn = isOn
  }
}
