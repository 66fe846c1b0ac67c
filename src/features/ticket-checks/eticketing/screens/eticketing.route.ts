import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { PAST_WEEK } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

export class EticketingScreen extends reportScreen(
  { ...PAST_WEEK, as: ['startOnMin', 'startOnMax'] },
  namedAsWritten({
    project: recordFilters.project({ isMultiple: true }),
    jobNumber: filters.text({ label: 'Job number', sentAs: 'job-number' }),
    ticketNumber: filters.text({ label: 'Ticket number', sentAs: 'ticket-number' }),
  }),
) {}

/** Lists the plans whose loads a developer's staff may inspect. */
export class EticketingRoute extends Route {
  override screen = this.screenState(EticketingScreen);

  override modelTask = pagedModelTask(this, 'job-production-plan-inspectable-summary-lite', () => {
    const { period, filter } = this.screen;

    return {
      filter: {
        developer: this.developerId,
        'start-on-min': period.startOn,
        'start-on-max': period.endOn,
        ...filter,
      },
      sort: '-start-on',
    };
  });

  get developerId(): string {
    return this.param('developer_id');
  }
}
