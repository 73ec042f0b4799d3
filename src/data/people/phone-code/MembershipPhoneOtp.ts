import { InApp } from '#core/InApp.ts'
import { FirebaseV2PhoneOtp, type V2OtpBheja } from './FirebaseV2PhoneOtp.ts'

/** Proves the number of somebody who joins the team, beside the sign-in of who adds him. */
export class MembershipPhoneOtp extends InApp {
  private readonly otp: FirebaseV2PhoneOtp = new FirebaseV2PhoneOtp(this.app, 'staff-membership-otp')

  /** `phone`: "+91" and ten digits. Never rejects. */
  send = (phone: string): Promise<V2OtpBheja> => this.otp.sendCode(phone)

  /** Answers the proof that the server takes. Rejects with `V2OtpGalti`. */
  verify = (verificationId: string, code: string): Promise<string> => this.otp.verify(verificationId, code)

  /** Forgets whose number was proved. Call it when the sheet closes. */
  close = (): Promise<void> => this.otp.signOut()
}
