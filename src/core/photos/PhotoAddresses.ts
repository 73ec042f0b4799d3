/** Addresses for `<img>`: one for all views that show the same photo, so that it is decoded once. */
export class PhotoAddresses {
  private readonly held = new Map<Blob, { readonly address: string; views: number }>()

  /** Call `release` when the view goes. With the last one the browser can free the photo. */
  take(photo: Blob): { readonly address: string; readonly release: () => void } {
    const held = this.held.get(photo) ?? { address: URL.createObjectURL(photo), views: 0 }
    held.views += 1
    this.held.set(photo, held)
    let isHeld = true
    const release = () => {
      if (!isHeld) return
      isHeld = false
      held.views -= 1
      if (held.views > 0) return
      this.held.delete(photo)
      URL.revokeObjectURL(held.address)
    }
    return { address: held.address, release }
  }
}
