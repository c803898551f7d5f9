import type { ConsultSocket } from '@/service/chat/ConsultSocket'
import type { ConsultMessage } from '@/service/chat/consult'

/** After this long without a confirmation the socket connects again. */
const RECONNECT_AFTER_MS = 6000
/** Then the message has failed. */
const TIMEOUT_MS = 20_000

type Timer = ReturnType<typeof setTimeout>

/** Brings the user's messages to the chat server, and watches over each until it is confirmed. */
export class Outbox {
  private readonly timers = new Map<string, Timer[]>()
  /** Messages sent before: only the first attempt may reconnect, or a refused one would do so forever. */
  private readonly attempted = new Set<string>()

  constructor(
    private readonly socket: ConsultSocket,
    private readonly fail: (mark: string) => void,
  ) {}

  send({ mark, type, content, to_type, to_id, platform }: ConsultMessage): void {
    this.settle(mark)
    // Offline, the socket would queue the message and send it in addition to the next attempt.
    if (this.socket.isConnected) this.socket.emit('send', { mark, type, content, to_type, to_id, platform })
    const giveUp = () => {
      this.settle(mark)
      this.fail(mark)
    }
    const timers = [setTimeout(giveUp, TIMEOUT_MS)]
    if (!this.attempted.has(mark)) timers.push(setTimeout(() => this.socket.renew(), RECONNECT_AFTER_MS))
    this.attempted.add(mark)
    this.timers.set(mark, timers)
  }

  /** Stops waiting for a confirmation. */
  settle(mark: string): void {
    for (const timer of this.timers.get(mark) ?? []) clearTimeout(timer)
    this.timers.delete(mark)
  }

  /** The next attempt is a first one. */
  forget(mark: string): void {
    this.settle(mark)
    this.attempted.delete(mark)
  }

  close(): void {
    for (const mark of [...this.timers.keys()]) this.settle(mark)
  }
}
