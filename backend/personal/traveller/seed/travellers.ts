import type { TravellerChangesV2, TravellerDocument } from '../../../../src/service/api/traveller.ts'
import { DocumentType, Sex, TravellerType } from '../../../../src/service/model/kinds.ts'
import { dateIn } from '../../../base/time.ts'

/** What the owner says about a traveller. */
export type Particulars = Omit<TravellerChangesV2, 'id' | 'scene'>

export interface KeptTraveller extends Readonly<Particulars> {
  readonly id: number
  readonly user_id: number
  readonly is_default: 0 | 1
}

/** The kinds of applicants for a visa. */
export const vocations = ['在职人员', '自由职业者', '退休人员', '在校学生', '学龄前儿童'].map((name, index) => ({
  id: index + 1,
  name,
}))

/** A day counted in years from now: the child stays a child, and no document expires. */
const inYears = (years: number, day: string) => `${dateIn(0).getFullYear() + years}-${day}`

const identityCard = (id_no: string, card_expired: string): TravellerDocument => ({
  id_type: DocumentType.identityCard,
  id_no,
  card_expired,
  issue_at: '中国',
  card_issue_place: 'CN',
})

const issued = (id_type: DocumentType, id_no: string, card_expired: string): TravellerDocument => ({
  id_type,
  id_no,
  card_expired,
  issue_at: '中国大陆',
  card_issue_place: '+86',
})

const USUAL = {
  user_id: 1,
  is_default: 0,
  type: TravellerType.adult,
  phone_code: '+86',
  country: '中国大陆',
  nationality: 'CN',
} as const

type Seed = Omit<KeptTraveller, 'id' | keyof typeof USUAL> & Partial<KeptTraveller>

export function seededTravellers(): KeptTraveller[] {
  const childsBirthday = inYears(-7, '03-12')
  const seeds: Seed[] = [
    {
      name: '林小满',
      en_surname: 'LIN',
      en_name: 'XIAO MAN',
      is_default: 1,
      sex: Sex.female,
      birthdate: '1996-05-21',
      phone: '13800138000',
      email: 'xiaoman@example.com',
      visa_personnel_id: 1,
      info: [identityCard('440106199605210026', inYears(9, '05-07')), issued(1, 'EJ5208816', inYears(6, '08-19'))],
    },
    {
      name: '陈屿',
      en_surname: 'CHEN',
      en_name: 'YU',
      sex: Sex.male,
      birthdate: '1993-11-08',
      phone: '13900139026',
      email: 'chenyu@example.com',
      visa_personnel_id: 2,
      info: [issued(1, 'EH7731042', inYears(4, '02-26')), identityCard('350203199311080013', inYears(12, '11-08'))],
    },
    {
      name: '陈一诺',
      en_surname: 'CHEN',
      en_name: 'YI NUO',
      type: TravellerType.child,
      sex: Sex.male,
      birthdate: childsBirthday,
      phone: '13800138000',
      email: 'xiaoman@example.com',
      visa_personnel_id: 4,
      info: [
        identityCard(`440106${childsBirthday.replaceAll('-', '')}0051`, inYears(3, '07-02')),
        issued(1, 'EK1906355', inYears(3, '07-15')),
      ],
    },
    {
      name: '曾秀兰',
      en_surname: 'ZENG',
      en_name: 'XIU LAN',
      sex: Sex.female,
      birthdate: '1965-09-30',
      phone: '13700137065',
      email: 'xiulan@example.com',
      visa_personnel_id: 3,
      info: [issued(2, 'CA3862170', inYears(5, '04-11')), identityCard('350203196509300020', inYears(11, '09-30'))],
    },
    {
      name: 'Emma Walker',
      en_surname: 'WALKER',
      en_name: 'EMMA',
      sex: Sex.female,
      birthdate: '1994-01-17',
      phone: '7700900418',
      phone_code: '+44',
      country: '英国',
      nationality: 'GB',
      email: 'emma@example.com',
      info: [{ ...issued(1, '533810274', inYears(7, '10-03')), issue_at: '英国', card_issue_place: '+44' }],
    },
    {
      user_id: 2,
      name: '何杉',
      en_surname: 'HE',
      en_name: 'SHAN',
      is_default: 1,
      sex: Sex.female,
      birthdate: '1991-08-02',
      phone: '13800138001',
      email: 'heshan@example.com',
      visa_personnel_id: 2,
      info: [identityCard('510104199108020048', inYears(8, '01-22')), issued(1, 'EG4417290', inYears(5, '06-09'))],
    },
  ]
  return seeds.map((seed, index) => ({ ...USUAL, ...seed, id: index + 1 }))
}
