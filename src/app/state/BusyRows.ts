import { shallowReactive } from 'vue'

/** What is being done about each row of a list, one thing at a time for each: a further tap meanwhile does nothing. */
export class BusyRows<Key, Work> {
  private readonly running = shallowReactive(new Map<Key, Work>())

  async run(key: Key, work: Work, task: () => unknown): Promise<void> {
    if (this.running.has(key)) return
    this.running.set(key, work)
    try {
      await task()
    } finally {
      this.running.delete(key)
    }
  }

  /** What isn't done yet. */
  workOn(key: Key): Work | undefined {
    return this.running.get(key)
  }
}
