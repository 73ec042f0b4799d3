/*
 * Keeps the chosen layout in the platform's preferences; anything stored but "grid", or nothing at
 * all, is read as "list".
 */
import type { App } from '#core/App.ts'

/** How the goods are laid out. */
export type InventoryViewMode = 'list' | 'grid'

const KEY = 'inventory_view_mode_v1'

export const readInventoryViewMode = ({ platform }: App): InventoryViewMode =>
  platform.preferences.getString(KEY) === 'grid' ? 'grid' : 'list'

export const saveInventoryViewMode = ({ platform }: App, mode: InventoryViewMode) =>
  platform.preferences.setString(KEY, mode)
