import { shallowReactive } from 'vue'

/** The action that runs on each row of a list, one at a time: further taps meanwhile do nothing. */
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

  /** The action still running. */
  workOn(key: Key): Work | undefined {
    return this.running.get(key)
  }
}
