/*
 * Holds the role and tenant of the signed-in user as observable state and answers from the role
 * what that user may do. Whoever owns the session writes through applyUser and clearUser; the
 * getters and the two checks pass currentRole on to RolePermissionService, so no answer is stored
 * apart from the role.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { type AppRole, type PermissionResult, RolePermissionService, readRole } from './roles.ts'

/** What the signed-in person may do with other people. Whoever holds the signed-in user keeps it in step. */
export class PermissionProvider {
  currentRole: AppRole | undefined = undefined
  tenantId: string | undefined = undefined
  /** false until a user was applied. */
  initialised = false

  constructor() {
    makeAutoObservable(this, { currentRole: observableRef }, { autoBind: true })
  }

  applyUser(roleText: string | undefined, tenantId: string | undefined) {
    // A text that names no known role leaves currentRole undefined while initialised still turns
    // true, so initialised says nothing about the role being known.
    this.currentRole = readRole(roleText)
    this.tenantId = tenantId
    this.initialised = true
  }

  clearUser() {
    this.currentRole = undefined
    this.tenantId = undefined
    this.initialised = false
  }

  get assignableRoles(): readonly AppRole[] {
    return RolePermissionService.assignableRoles(this.currentRole)
  }
  get canManageShops(): boolean {
    return RolePermissionService.hasManagerLevel(this.currentRole)
  }
  get canManageUsers(): boolean {
    return RolePermissionService.hasManagerLevel(this.currentRole)
  }
  get canCreateUsers(): boolean {
    return RolePermissionService.hasManagerLevel(this.currentRole)
  }
  get isAdmin(): boolean {
    return RolePermissionService.isAdmin(this.currentRole)
  }

  /**
   * The role is read at the call, so a function kept by a component answers for whoever is signed
   * in by then.
   */
  canManageUser = (target: AppRole | undefined): PermissionResult =>
    RolePermissionService.canManageUser(this.currentRole, target)

  canDeleteUser = (target: AppRole | undefined): PermissionResult =>
    RolePermissionService.canDeleteUser(this.currentRole, target)
}
