/** Who asks for the same while it is under way gets the same answer, or the same failure. */
export class SingleFlight<K, T> {
  private readonly flights = new Map<K, Promise<T>>()

  run(key: K, work: () => Promise<T>): Promise<T> {
    const underWay = this.flights.get(key)
    if (underWay) return underWay
    const flight = (async () => {
      try {
        return await work()
      } finally {
        this.flights.delete(key)
      }
    })()
    this.flights.set(key, flight)
    return flight
  }
}
