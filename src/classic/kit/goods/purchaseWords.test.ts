/*
 * Checks which photos and receipts are found in a purchase read from JSON.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readStockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import { hasReceipt, photosOf } from './purchaseWords.ts'

// "/a" comes in both fields but is listed once, and the blank address is dropped. A receipt number
// is enough without any photo.
test.each([
  [{}, [], false],
  [{ receipt_number: 'A-1' }, [], true],
  [{ receipt_image_url: '/a', receipt_images: ['/a', '/b'] }, ['/a', '/b'], true],
  [{ receipt_image_url: ' ', receipt_images: ['/b'] }, ['/b'], true],
])('whoever approves a purchase sees every page of its bill: %j', (json, photos, isShown) => {
  const purchase = readStockPurchase(new JsonFields(json))
  expect(photosOf(purchase)).toEqual(photos)
  expect(hasReceipt(purchase)).toBe(isShown)
})
