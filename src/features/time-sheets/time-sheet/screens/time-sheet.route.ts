import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';

export class TimeSheetRoute extends Route {
  override modelTask = recordTask(this, 'time-sheet', 'time_sheet_id', {
    include: 'subject,file-attachments,time-sheet-line-items,time-sheet-no-shows.changed-by',
  });
}
