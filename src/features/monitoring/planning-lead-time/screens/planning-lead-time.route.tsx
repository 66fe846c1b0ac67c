import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { sleep } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { addDays, type Day } from '@lib/dates/day';
import { range } from '@lib/lists/range';
import { STANDING_STATUSES } from '@records/plans/status/plan-statuses';
import { filters } from '@ui/filters/filters';
import type { Period } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

const TYPING_PAUSE = 500;

const INCLUDES = [
  'customer',
  'customer.broker',
  'template',
  'template.customer',
  'template.customer.broker',
  'job-production-plan-status-changes',
  'job-production-plan-status-changes.changed-by',
  'job-production-plan-segments',
  'job-schedule-shifts',
  'job-schedule-shifts.lineup-job-schedule-shift',
  'job-schedule-shifts.lineup-job-schedule-shift.lineup-dispatch-shift',
  'job-schedule-shifts.lineup-job-schedule-shift.lineup-dispatch-shift.lineup-dispatch',
  'job-schedule-shifts.lineup-job-schedule-shift.lineup-dispatch-shift.lineup-dispatch.created-by',
  'planner',
  'created-by',
  'job-production-plan-material-types',
].join(',');

const single = (label: string, day: Day) => ({ label, startOn: day, endOn: day });

const PERIOD = {
  default: (today) => ({ startOn: today, endOn: today }),
  presets: (today) => [
    { label: 'Last 1 week', startOn: addDays(today, -7), endOn: addDays(today, -1) },
    single('Yesterday', addDays(today, -1)),
    single('Today', today),
    single('Tomorrow', addDays(today, 1)),
  ],
  offersSingleDay: true,
} satisfies Period;

const HOURS = range(8, 17).map((hour) => ({
  value: String(hour),
  label: `${hour > 12 ? hour - 12 : hour}${hour < 12 ? 'AM' : 'PM'}`,
}));

const customer = recordFilters.customer({ sentAs: false, isLocal: true });

export class PlanningLeadTimeScreen extends reportScreen(
  { ...PERIOD, as: ['startDate', 'endDate'] },
  {
    maxSubmittedAtHour: filters.choice({
      label: 'Submitted by',
      as: 'maxSubmittedAtHour',
      default: '15',
      options: HOURS,
      isClearable: false,
      isStanding: true,
      sentAs: false,
      isLocal: true,
    }),
    customer: {
      ...customer,
      // A customer's own report needs no filter by customer.
      input: (props, context) =>
        context.screen.params.customer_id ? null : customer.input?.(props, context),
    },
  },
) {
  @queryParam({ replace: true }) accessor sortAttr = 'startAtEffective';
  @queryParam({ replace: true }) accessor sortDir = 'asc';
}

export class PlanningLeadTimeRoute extends Route {
  override screen = this.screenState(PlanningLeadTimeScreen);

  override modelTask = modelTask(this, function* () {
    const { customer_id: customerId, branch_id: branchId } = this.params;
    const { startOn, endOn } = this.screen.period;

    // The start and the end of a new period change one after the other. This pause makes one request of them.
    if (this.isRouteActive) yield* sleep(TYPING_PAUSE);

    return yield* this.use(QueryAll).perform('planning-lead-time.job-production-plan', {
      filter: {
        status: STANDING_STATUSES.text,
        'start-on-min': startOn,
        'start-on-max': endOn,
        ...(customerId ? { customer: customerId } : { broker: branchId }),
      },
      include: INCLUDES,
    });
  });
}
