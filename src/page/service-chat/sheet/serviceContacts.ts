import { Loader } from '@/app/state/Loader'
import * as MainService from '@/service/MainService'

/** The ways to reach customer service. They are asked for once, and stay for as long as the app runs. */
export const serviceContacts = new Loader(() => MainService.getCustomer())
