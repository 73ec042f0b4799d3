import { isJsonObject } from '#core/json/JsonFields.ts'
import type { Answered } from '#core/server/ServerRequest.ts'

const PAGE_INSTEAD: Readonly<Record<number, string>> = {
  401: 'Session expired. Please login again.',
  403: 'Access denied. Check your permissions.',
  404: 'Smart Purchase feature not available. Please update.',
  500: 'Server error. Please try again.',
  502: 'Server is temporarily unavailable. Please try again.',
  503: 'Service under maintenance. Please try again later.',
  504: 'Server took too long. Please try again.',
}

/** What a refused call about a purchase tells the user. */
export function purchaseErrorText({ status, json, text }: Pick<Answered, 'status' | 'json' | 'text'>): string {
  if (/^\s*<|<!DOCTYPE|<html/.test(text)) {
    return PAGE_INSTEAD[status] ?? `Server error (${status}). Please try again.`
  }
  const said = isJsonObject(json) ? (json.error ?? json.message ?? 'Failed to process invoice') : undefined
  return typeof said === 'string' ? said : 'Server error. Please try again.'
}
