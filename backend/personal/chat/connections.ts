import type { Socket } from 'socket.io'
import type { ServerEvents } from '../../../src/service/chat/consult.ts'
import { SUCCESS } from '../../../src/service/model/BaseModel.ts'
import { inPassing, whenSaved } from '../../base/store.ts'

/** The open chats, each with the id of its user. */
export const connections = new Map<Socket, number>()

const timers = new Set<NodeJS.Timeout>()

export const isOnline = (user_id: number) => [...connections.values()].includes(user_id)

export function tellSocket<Event extends keyof ServerEvents>(
  socket: Socket,
  event: Event,
  data: ServerEvents[Event],
): void {
  whenSaved(() => socket.emit(event, { code: SUCCESS, data }))
}

/** Sends an event to all chats that the user has open, on any phone and with anybody. */
export function tell<Event extends keyof ServerEvents>(user_id: number, event: Event, data: ServerEvents[Event]): void {
  for (const [socket, owner] of connections) if (owner === user_id) tellSocket(socket, event, data)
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
  for (const socket of connections.keys()) socket.disconnect(true)
  for (const timer of timers) clearTimeout(timer)
  timers.clear()
}
