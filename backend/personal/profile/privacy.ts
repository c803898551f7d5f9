/*
 * Keeps each user's profile settings and decides who may see what. Only values that differ from
 * the defaults are stored, and profileOf lays them over the defaults on reading.
 */
import type { PrivacyKey } from '../../../src/service/api/profile.ts'
import { Audience, Relation } from '../../../src/service/model/kinds.ts'
import { outlivesAccount } from '../../base/belongings.ts'
import type { Account } from '../../base/people.ts'
import { relationTo } from './follows.ts'
import { type ProfileValues, profileSeeds } from './seed/profiles.ts'

const DEFAULTS: ProfileValues = {
  summary: '',
  background_img: '',
  is_open_fans: Audience.everyone,
  who_status: Audience.everyone,
  coll_status: Audience.nobody,
  work_status: Audience.everyone,
  work_image_status: Audience.everyone,
  work_trends_status: Audience.everyone,
}

interface Profile {
  readonly id: number
  readonly user_id: number
  readonly values: Partial<ProfileValues>
}

/**
 * Object keys are strings, hence the conversion; the account's id serves as the record's id too.
 */
const profiles = outlivesAccount<Profile>('homePages', () =>
  Object.entries(profileSeeds()).map(([id, values]) => ({ id: Number(id), user_id: Number(id), values })),
)

export const profileOf = (user_id: number): ProfileValues => ({
  ...DEFAULTS,
  ...profiles.first({ user_id })?.values,
})

/**
 * A first change creates an empty profile. The old values are spread in because values is a single
 * field, and the other settings would be lost without them.
 */
export function changeProfile(user_id: number, changes: Partial<ProfileValues>): void {
  const profile = profiles.first({ user_id }) ?? profiles.add({ user_id, values: {} })
  profiles.change(profile, { values: { ...profile.values, ...changes } })
}

/** Whether a privacy setting of the user lets the viewer in. Users always see their own data. */
export function isOpenTo(owner_id: number, key: PrivacyKey, viewer: Pick<Account, 'id'> | undefined): boolean {
  const audience = profileOf(owner_id)[key]
  if (audience === Audience.everyone || viewer?.id === owner_id) return true
  // A relation in either direction is enough, so someone whom only the owner follows gets in as
  // well. A viewer who isn't known sees only what is open to everyone.
  return audience === Audience.related && viewer !== undefined && relationTo(viewer.id, owner_id) !== Relation.none
}
