/** Ends every way by which a server has reached this phone. It needs no network: the push service hears of it later. */
export async function dropSubscription(): Promise<void> {
  const worker = await navigator.serviceWorker?.getRegistration()
  await (await worker?.pushManager?.getSubscription())?.unsubscribe()
}
