import type { Awake } from './awake/Awake.ts'
import type { Boxes } from './boxes/Boxes.ts'
import type { CallPlatform } from './calls/CallPlatform.ts'
import type { Camera } from './camera/Camera.ts'
import type { Clock } from './clock/Clock.ts'
import type { Connectivity } from './connectivity/Connectivity.ts'
import type { Databases } from './database/Databases.ts'
import type { Device } from './device/Device.ts'
import type { Fetch } from './fetch/Fetch.ts'
import type { Files } from './files/Files.ts'
import type { Haptics } from './haptics/Haptics.ts'
import type { Lifecycle } from './lifecycle/Lifecycle.ts'
import type { Locks } from './locks/Locks.ts'
import type { TextReader } from './ocr/TextReader.ts'
import type { Pdf } from './pdf/Pdf.ts'
import type { PhoneSignIn } from './phoneSignIn/PhoneSignIn.ts'
import type { PictureSize } from './pictures/PictureSize.ts'
import type { Preferences } from './preferences/Preferences.ts'
import type { Print } from './print/Print.ts'
import type { Push } from './push/Push.ts'
import type { QrScanner } from './qrScanner/QrScanner.ts'
import type { ScreenPicture } from './screenPicture/ScreenPicture.ts'
import type { Secrets } from './secrets/Secrets.ts'
import type { Links, Share } from './share/Share.ts'
import type { Sockets } from './sockets/Sockets.ts'
import type { Telemetry } from './telemetry/Telemetry.ts'
import type { Updates } from './updates/Updates.ts'
import type { Windows } from './windows/Windows.ts'

/** All that the phone gives. The browser's form and the tests' form have the same shape. */
export interface Platform {
  readonly preferences: Preferences
  /** Of this window alone: they outlive a reload, and go when it closes. */
  readonly windowMemory: Preferences
  readonly secrets: Secrets
  readonly boxes: Boxes
  readonly files: Files
  readonly camera: Camera
  readonly calls: CallPlatform
  readonly awake: Awake
  readonly qrScanner: QrScanner
  readonly pdf: Pdf
  readonly pictureSize: PictureSize
  readonly textReader: TextReader
  readonly database: Databases
  readonly locks: Locks
  readonly windows: Windows
  readonly fetch: Fetch
  readonly sockets: Sockets
  readonly connectivity: Connectivity
  readonly lifecycle: Lifecycle
  readonly clock: Clock
  readonly haptics: Haptics
  readonly device: Device
  readonly share: Share
  readonly links: Links
  readonly print: Print
  readonly screenPicture: ScreenPicture
  /** Proves whose number it is. One for each name; they know nothing of each other. Rejects when it can't be had. */
  readonly phoneSignIn: (name?: string) => Promise<PhoneSignIn>
  readonly push: Push
  readonly telemetry: Telemetry
  readonly updates: Updates
  /** Where the API lives, without a slash at the end. */
  readonly defaultServerUrl: string
}
