import { isJsonObject } from '../json/JsonFields.ts'
import { errorOrMessage, shownServerText } from './errorWords.ts'

const FAULT = 'Server error. Please try again.'

/** A proxy in front of the server answers with pages whose text tells the user nothing: he reads these instead. */
const PAGES: Readonly<Record<number, string>> = {
  401: 'Session expired. Please login again.',
  403: 'Access denied. Check your permissions.',
  404: 'AI Stock Setup feature not available. Please update.',
  500: FAULT,
  502: 'Server is temporarily unavailable. Please try again.',
  503: 'Service under maintenance. Please try again later.',
  504: 'Server took too long. Please try again.',
}

/** What a failed call of the stock register tells the user. */
export function stockRegisterErrorText(status: number, body: string): string {
  if (/^\s*<|<!DOCTYPE|<html/.test(body)) return PAGES[status] ?? `Server error (${status}). Please try again.`
  try {
    const json: unknown = JSON.parse(body)
    const said = isJsonObject(json) ? errorOrMessage(json, status) : undefined
    return said ? shownServerText(said, status) : 'Failed to process stock register'
  } catch {
    return FAULT
  }
}
