type Ask = (...values: never[]) => Promise<unknown>
type Asked = Readonly<Record<string, Ask>>

/** A service whose every call answers a promise: its code isn't fetched before the first of them. */
export function whenUsed<Service extends { readonly [Name in keyof Service]: Ask }>(
  load: () => Promise<Service>,
): Service {
  let loading: Promise<Service> | undefined
  const loaded = () => {
    loading ??= load().catch((failure) => {
      loading = undefined
      throw failure
    })
    return loading
  }
  const call =
    (name: string) =>
    async (...values: never[]) =>
      ((await loaded()) as Asked)[name]!(...values)
  return new Proxy({} as Service, { get: (_, name) => call(String(name)) })
}
