import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';

export class TimeSheetRoute extends Route {
  override modelTask = modelTask(this, () =>
    this.use(Store).find('time-sheet', this.param('time_sheet_id'), {
      reload: true,
      include: 'subject,file-attachments,time-sheet-line-items,time-sheet-no-shows.changed-by',
    }),
  );
}
