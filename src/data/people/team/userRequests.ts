/** A new member of the team. */
export interface CreateUserRequest {
  readonly username: string
  readonly email?: string
  readonly firstName: string
  readonly lastName: string
  /** With its country: "+91" and ten digits. */
  readonly phone?: string
  readonly role: string
  readonly isActive: boolean
  readonly salary?: number
  /** Of a salesman. */
  readonly shopId?: string
  /** Of an executive. */
  readonly shopIds?: readonly string[]
  readonly certificateImage?: string
  /** Both take a number over from somebody else. */
  readonly transferOtp?: string
  readonly transferSessionId?: string
}

/** What is undefined isn't sent. */
export const createUserBody = (user: CreateUserRequest) => ({
  username: user.username,
  email: user.email || undefined,
  first_name: user.firstName,
  last_name: user.lastName,
  phone: user.phone,
  role: user.role,
  is_active: user.isActive,
  salary: user.salary,
  shop_id: user.shopId,
  shop_ids: user.shopIds?.length ? user.shopIds : undefined,
  certificate_image: user.certificateImage,
  transfer_otp: user.transferOtp,
  transfer_session_id: user.transferSessionId,
})

/** Only what changes. */
export interface UpdateUserRequest {
  readonly firstName?: string
  readonly lastName?: string
  readonly email?: string
  readonly phone?: string
  readonly role?: string
  readonly profileImage?: string
  readonly certificateImage?: string
  readonly isActive?: boolean
  readonly salary?: number
  readonly shopId?: string
  /** An empty list takes all shops away. */
  readonly shopIds?: readonly string[]
}

export const updateUserBody = (user: UpdateUserRequest) => ({
  first_name: user.firstName,
  last_name: user.lastName,
  email: user.email,
  phone: user.phone,
  role: user.role,
  profile_image: user.profileImage,
  certificate_image: user.certificateImage,
  is_active: user.isActive,
  salary: user.salary,
  shop_id: user.shopId,
  shop_ids: user.shopIds,
})
