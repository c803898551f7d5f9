import { WITH_TOKEN } from '../BaseService'
import { main } from '../main'

/** Makes the back end deliver what came in while the user was away. */
export const msgPull = () => main.get('/msg/pull_msg', {}, WITH_TOKEN)
