import { Controller } from '@/navigation/controller'
import { ApplicantTypes } from './ApplicantTypes'

export class VisaMaterialInfoPageController extends Controller<'/home/visa/materialInfo'> {
  readonly types = new ApplicantTypes()

  override onInit() {
    void this.types.load()
  }
}
