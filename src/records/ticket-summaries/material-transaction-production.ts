import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { sortByDate } from '@lib/dates/compare-dates';
import type { Zone } from '@lib/dates/zone';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { hourlyProductionRate, minuteWiseProduction } from './production-curve';

type Ticket = RecordOf<'material-transaction'>;

/** Calculates the running total and the hourly tons of some tickets, for charts. Charts should show the times in `timeZoneId`. */
export class MaterialTransactionProduction {
  @tracked accessor materialTransactions: readonly Ticket[];
  readonly timeZoneId: Zone;

  /** Sets the running total `cumTons` of each ticket. Returns the tons of tickets with a plan, and of those without. */
  readonly calculateCumulativeTonsTask = task(this, function* (): Flow<{ onPlan: number; offPlan: number }> {
    const tickets = this.inTimeOrder;
    yield* all(tickets.flatMap((ticket) => [ticket.loadTons(), ticket.load('jobProductionPlan')]));

    const totals = { onPlan: 0, offPlan: 0 };

    for (const ticket of tickets) {
      totals[ticket.jobProductionPlan ? 'onPlan' : 'offPlan'] += ticket.tons;
      ticket.cumTons = totals.onPlan + totals.offPlan;
    }

    return totals;
  });

  readonly minuteWiseProduction = computedTask(
    this,
    () => this.inTimeOrder,
    function* (tickets) {
      yield* all(tickets.map((ticket) => ticket.loadTons()));

      return minuteWiseProduction(
        tickets.flatMap(({ transactionAt: at, tons }) => (at ? [{ at, tons }] : [])),
      );
    },
  );

  readonly hourlyProductionRate = computedTask(
    this,
    () => this.inTimeOrder,
    function* (): Flow<{ time: Date; rate: number }[]> {
      return hourlyProductionRate((yield* this.minuteWiseProduction.wait()) ?? [], this.transactionExtent);
    },
  );

  constructor(
    readonly app: App,
    options: { materialTransactions: readonly Ticket[]; timeZoneId: Zone },
  ) {
    this.materialTransactions = options.materialTransactions;
    this.timeZoneId = options.timeZoneId;
  }

  get transactionExtent(): { startAt: Date; productionEndAt: Date } {
    const times = compact(this.inTimeOrder.map((ticket) => ticket.transactionAt));
    const now = this.app.use(Clock).now();

    return { startAt: times[0] ?? now, productionEndAt: times.at(-1) ?? now };
  }

  private get inTimeOrder(): Ticket[] {
    return sortByDate(this.materialTransactions, 'transactionAt');
  }
}
