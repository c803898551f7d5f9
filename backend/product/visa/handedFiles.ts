import type { ApplicantEntry, Material, Materials } from '../../../src/service/api/visa.ts'
import { ofAccount } from '../../base/belongings.ts'
import { refuse, type Whole } from '../../base/endpoint.ts'
import { vocations } from '../../personal/traveller/seed/travellers.ts'
import type { Applicant, HandedFile } from './application.ts'
import { materialsByVocation } from './seed/materials.ts'
import { seededVisaFiles } from './seed/orders.ts'

export const handedFiles = ofAccount<HandedFile>('visaFiles', seededVisaFiles)

export function materialsFor(vocation: number): Whole<Materials> {
  const [necessary_materials, supplementary_material] = materialsByVocation[vocation] ?? refuse('客户类型不存在')
  return { necessary_materials, supplementary_material }
}

/** An applicant with the materials of their kind, and what they have handed in for each. */
export function applicantEntry({ id, name, vocation }: Applicant) {
  const withFiles = (material: Whole<Material>) => ({
    ...material,
    user_materials: handedFiles
      .list({ applicant_id: id, material_id: material.id })
      .map(({ id, name, type, url }) => ({ id, name, type, url })),
  })
  const { necessary_materials, supplementary_material } = materialsFor(vocation)
  return {
    id,
    name,
    personnel_info: {
      personnel_id: vocation,
      name: vocations.find(({ id }) => id === vocation)?.name ?? '',
      necessary_materials: necessary_materials.map(withFiles),
      supplementary_material: supplementary_material.map(withFiles),
    },
  } satisfies Whole<ApplicantEntry>
}
