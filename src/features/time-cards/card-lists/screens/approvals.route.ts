import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';

export class ApprovalsScreen extends filteredScreen(
  namedAsWritten({
    startOn: filters.dayRange({ label: 'Shift dates', end: 'endOn', sentAs: 'shift-date-min' }),
    endOn: filters.day({ sentAs: 'shift-date-max' }),
    customer: recordFilters.customer(),
    trucker: recordFilters.trucker(),
    approver: recordFilters.user({ sentAs: 'approved-by' }),
    approvalCount: filters.choice({
      label: 'Approved',
      sentAs: 'approval-count-min',
      options: [
        { value: '2', label: 'Twice or more' },
        { value: '3', label: 'Three times or more' },
      ],
    }),
  }),
) {}

export class ApprovalsRoute extends Route {
  override screen = this.screenState(ApprovalsScreen);

  override modelTask = pagedModelTask(this, 'time-card', () => ({
    filter: { broker: this.param('branch_id'), status: 'approved', ...this.screen.filter },
    sort: '-start-at',
    include: 'broker,customer,trucker,driver,tender-job-schedule-shift,time-card-status-changes.changed-by',
  }));
}
