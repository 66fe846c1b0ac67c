import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { addDays, validDay } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';

const DAYS_BACK = 7;

export class EticketingScreen extends filteredScreen(
  namedAsWritten({
    startOnMin: filters.dayRange({
      label: 'Dates',
      end: 'startOnMax',
      blankLabel: 'Last 7 days',
      sentAs: false,
    }),
    startOnMax: filters.day({ sentAs: false }),
    project: recordFilters.project({ isMultiple: true }),
    jobNumber: filters.text({ label: 'Job number', sentAs: 'job-number' }),
    ticketNumber: filters.text({ label: 'Ticket number', sentAs: 'ticket-number' }),
  }),
) {}

/** The plans whose loads a developer's people may inspect. */
export class EticketingRoute extends Route {
  override screen = this.screenState(EticketingScreen);

  override modelTask = pagedModelTask(this, 'job-production-plan-inspectable-summary-lite', () => {
    const today = this.use(DateTimeFormatter).today();
    const { startOnMin, startOnMax } = this.screen;

    return {
      filter: {
        developer: this.developerId,
        'start-on-min': validDay(startOnMin) ?? addDays(today, -DAYS_BACK),
        'start-on-max': validDay(startOnMax) ?? today,
        ...this.screen.filter,
      },
      sort: '-start-on',
    };
  });

  get developerId(): string {
    return this.param('developer_id');
  }
}
