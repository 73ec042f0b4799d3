/**
 * The first page after the sign-in: until it shows all it has, the line and the processor are its alone. Whatever nobody
 * waits for begins when it is `over`.
 */
export class FirstLook {
  readonly over: Promise<void>
  #end = () => {}

  constructor() {
    this.over = new Promise((end) => {
      this.#end = end
    })
  }

  end = () => this.#end()
}
