import type { ConsultSocket } from '@/service/chat/ConsultSocket'
import type { ConsultMessage } from '@/service/chat/consult'

/** A message that isn't confirmed within so many milliseconds may have gone into a dead line. */
const LINE_LIMIT = 6000
/** After so many it has failed. */
const TIME_LIMIT = 20_000

type Timer = ReturnType<typeof setTimeout>

/** Brings the user's messages to the chat server, and watches over each until it is confirmed. */
export class Outbox {
  private readonly timers = new Map<string, Timer[]>()
  /** What went out before: a server that refuses a message would otherwise get one line after the other. */
  private readonly known = new Set<string>()

  constructor(
    private readonly socket: ConsultSocket,
    private readonly fail: (mark: string) => void,
  ) {}

  send({ mark, type, content, to_type, to_id, platform }: ConsultMessage): void {
    this.settle(mark)
    // The socket would keep what it gets without a line, and send it beside what goes out anew with the next one.
    if (this.socket.isConnected) this.socket.emit('send', { mark, type, content, to_type, to_id, platform })
    const giveUp = () => {
      this.settle(mark)
      this.fail(mark)
    }
    const timers = [setTimeout(giveUp, TIME_LIMIT)]
    if (!this.known.has(mark)) timers.push(setTimeout(() => this.socket.renew(), LINE_LIMIT))
    this.known.add(mark)
    this.timers.set(mark, timers)
  }

  /** Nothing more has to be done for it. */
  settle(mark: string): void {
    for (const timer of this.timers.get(mark) ?? []) clearTimeout(timer)
    this.timers.delete(mark)
  }

  /** The user wants it sent after all. */
  forget(mark: string): void {
    this.settle(mark)
    this.known.delete(mark)
  }

  close(): void {
    for (const mark of [...this.timers.keys()]) this.settle(mark)
  }
}
