/*
 * Defines a screen whose component module is fetched through a dynamic import.
 */
import { defineScreen } from '#kit/stack/defineScreen.ts'

export const addLicenseScreen = defineScreen(() => import(`./licences/AddLicenseScreen.tsx`))
