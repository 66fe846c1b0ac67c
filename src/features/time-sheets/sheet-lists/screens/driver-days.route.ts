import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { modelTask } from '@data/loading/model-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { Clock } from '@platform/clock/clock';
import { TIME_CARD_STATUSES } from '@records/time-cards/time-card-statuses';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { DAY_FILTERS, DRIVER_FILTER } from '../driver-days/driver-day-filters';
import {
  type DriverDay,
  hasStatus,
  isOver,
  loadDriverDays,
  loadTimeCards,
  plansOf,
} from '../driver-days/driver-days';

const onlyThose = (label: string, option: string) =>
  filters.choice({ label, options: [{ value: 'true', label: option }] });

class DriverDaysScreen extends filteredScreen(
  namedAsWritten({
    ...DAY_FILTERS,
    status: filters.choice({ options: ['upcoming', 'pending', 'missing', ...TIME_CARD_STATUSES] }),
    driver: DRIVER_FILTER,
    approver: recordFilters.user(),
    linkedPlan: filters.choice({
      label: 'Plan',
      selectedLabel: () => 'Not on these days',
      options: ({ route }) =>
        uniq((route instanceof DriverDaysRoute ? route.modelTask.value : undefined)?.flatMap(plansOf)).map(
          (plan) => ({ value: plan.id, label: plan.jobName ?? '', description: formatDay(plan.startOn) }),
        ),
    }),
    trailerClassification: recordFilters.trailerClassification(),
    hasSlack: onlyThose('Slack', 'With slack'),
    missingOdometerReadings: onlyThose('Odometer', 'Readings missing'),
  }),
) {}

export class DriverDaysRoute extends Route {
  override screen = this.screenState(DriverDaysScreen);

  override modelTask = modelTask(this, function* (): Flow<DriverDay[]> {
    const { startOn, endOn, driver, trailerClassification } = this.screen;

    const days = yield* loadDriverDays(this, {
      trucker: this.param('trucker_id'),
      startOn,
      endOn,
      driver,
      trailerClassification,
    });
    const now = this.use(Clock).now();
    this.findEarlyEndsTask.start(days.filter((day) => !day.timeSheet && !isOver(day, now)));

    return days;
  });

  private readonly findEarlyEndsTask = task(
    this,
    { policy: 'restartable' },
    (days: readonly DriverDay[]): Flow => orIfFailed(loadTimeCards(this, days), undefined),
  );

  get filteredDriverDays(): DriverDay[] {
    const { status, approver, linkedPlan, hasSlack, missingOdometerReadings } = this.screen;
    const now = this.use(Clock).now();

    return sortByDescending(this.modelTask.value, 'startOn').filter(
      (day) =>
        hasStatus(day, status, now) &&
        (!linkedPlan || plansOf(day).some(({ id }) => id === linkedPlan)) &&
        (!approver || day.timeSheet?.approverId === approver) &&
        (hasSlack !== 'true' || day.timeSheet?.hasSlack) &&
        (missingOdometerReadings !== 'true' || !day.odometerDistance),
    );
  }
}
