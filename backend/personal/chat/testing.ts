import { EventEmitter } from 'node:events'
import type { Socket } from 'socket.io'
import { logIn } from '../../testing.ts'
import { newMark } from './post.ts'
import { consult } from './socket.ts'

/** A chat that is open on a phone. */
export function openSocket(token: string) {
  const fromApp = new EventEmitter()
  // biome-ignore lint/suspicious/noExplicitAny: a test says what it expects of the data
  const told: { event: string; data?: any; message?: string }[] = []
  const socket = {
    handshake: { query: { token } },
    on: fromApp.on.bind(fromApp),
    emit: (event: string, payload: object) => told.push({ event, ...payload }),
    disconnect: () => fromApp.emit('disconnect'),
  } as unknown as Socket
  const isAdmitted = consult.admits(socket)
  if (isAdmitted) consult.serve(socket)
  return {
    isAdmitted,
    told,
    heard: (name: string) => told.filter(({ event }) => event === name).map(({ data, message }) => message ?? data),
    emit: (event: string, payload: unknown) => fromApp.emit(event, payload),
    /** Returns the message's mark. */
    send(to_id: number, content: string, more: object = {}) {
      const mark = newMark()
      fromApp.emit('send', { mark, type: 1, content, to_type: 1, to_id, ...more })
      return mark
    },
  }
}

export async function chatAs(phone?: string) {
  const app = await logIn(phone)
  const { user_id: id } = (await app.get('/user/profile')).data
  return { ...app, id, ...openSocket(app.token) }
}
