import type { ChatSocket } from '@/service/chat/ChatSocket'
import type { ChatMessage } from '@/service/chat/chatMessage'

/** Where a message isn't confirmed after this long, the connection is probably dead: the socket connects again. */
const RECONNECT_AFTER_MS = 6000
/** Where it isn't confirmed after this long, it has failed. */
const TIMEOUT_MS = 20_000

type Timer = ReturnType<typeof setTimeout>

/** Brings the user's messages to the chat server, and watches over each until it is confirmed. */
export class Outbox {
  private readonly timers = new Map<string, Timer[]>()
  /**
   * Marks of messages that were sent before. If a message isn't confirmed, the socket connects again, and each connect
   * sends it once more. Only the first attempt has this effect: for a message that the server never confirms, it would go on for
   * ever.
   */
  private readonly attempted = new Set<string>()

  constructor(
    private readonly socket: ChatSocket,
    private readonly fail: (mark: string) => void,
  ) {}

  send({ mark, type, content, to_type, to_id, platform }: ChatMessage): void {
    this.stopWaiting(mark)
    // Offline, the socket would queue the message and send it in addition to the next attempt.
    if (this.socket.isConnected) this.socket.emit('send', { mark, type, content, to_type, to_id, platform })
    const giveUp = () => {
      this.stopWaiting(mark)
      this.fail(mark)
    }
    const timers = [setTimeout(giveUp, TIMEOUT_MS)]
    if (!this.attempted.has(mark)) timers.push(setTimeout(() => this.socket.reconnect(), RECONNECT_AFTER_MS))
    this.attempted.add(mark)
    this.timers.set(mark, timers)
  }

  /** Call it when the message was confirmed or has failed. */
  stopWaiting(mark: string): void {
    for (const timer of this.timers.get(mark) ?? []) clearTimeout(timer)
    this.timers.delete(mark)
  }

  /** Call it when the user sends a failed message again: if that isn't confirmed, the socket connects again, as for a new one. */
  forgetAttempts(mark: string): void {
    this.stopWaiting(mark)
    this.attempted.delete(mark)
  }

  close(): void {
    for (const mark of [...this.timers.keys()]) this.stopWaiting(mark)
  }
}
