import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'
import { SubjectTours } from '../SubjectTours'

export class MorePlayController extends Controller<'/home/morePlay'> {
  readonly packages = new SubjectTours(
    {
      subjects: () => MainService.getHotSubject(),
      tours: (subject_id) => MainService.subjectPackages({ subject_id, page: 1, page_size: 100 }),
    },
    this.entry.argument,
  )

  override onInit() {
    void this.packages.refresh()
  }
}
