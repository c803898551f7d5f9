import { BaseService } from './BaseService'

export const main = new BaseService('/main')
