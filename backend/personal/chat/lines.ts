import type { Socket } from 'socket.io'
import type { ServerEvents } from '../../../src/service/chat/consult.ts'
import { SUCCESS } from '../../../src/service/model/BaseModel.ts'
import { inPassing, whenSaved } from '../../base/store.ts'

/** The open chats, each with the id of its user. */
export const lines = new Map<Socket, number>()

const timers = new Set<NodeJS.Timeout>()

export const isOnline = (user_id: number) => [...lines.values()].includes(user_id)

export function tellLine<Event extends keyof ServerEvents>(
  line: Socket,
  event: Event,
  data: ServerEvents[Event],
): void {
  whenSaved(() => line.emit(event, { code: SUCCESS, data }))
}

/** All open chats of the user hear it, whomever they are with. */
export function tell<Event extends keyof ServerEvents>(user_id: number, event: Event, data: ServerEvents[Event]): void {
  for (const [line, owner] of lines) if (owner === user_id) tellLine(line, event, data)
}

/** Delays background work; closing the server cancels it. */
export function later(milliseconds: number, work: () => void): void {
  const timer = setTimeout(() => {
    timers.delete(timer)
    inPassing(work)
  }, milliseconds)
  timers.add(timer)
}

export function hangUp(): void {
  for (const line of lines.keys()) line.disconnect(true)
  for (const timer of timers) clearTimeout(timer)
  timers.clear()
}
