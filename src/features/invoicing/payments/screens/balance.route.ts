import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import type { Flow, Run } from '@core/tasks/run';
import { all, sleep, waitAtLeast } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { formatInZone } from '@lib/dates/format-in-zone';
import { readersZone } from '@lib/dates/zone';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { standingInvoices } from '@records/invoices/standing-invoices';
import { PaymentsRoute } from './payments.route';

export const BALANCE_STEPS = [
  'Loading past payments.',
  'Correlating payments with invoices.',
  'Finding unpaid invoices.',
  'Finding uninvoiced time cards.',
  'Finding shifts without time cards.',
  'All done! Preparing report.',
];

const SHIFT_INCLUDES = [
  'job-schedule-shift',
  'job-schedule-shift.job',
  'job-schedule-shift.job.job-site',
  'job-schedule-shift.job.customer',
];
const CARD_INCLUDES = [
  'customer',
  'tender-job-schedule-shift',
  ...SHIFT_INCLUDES.map((path) => `tender-job-schedule-shift.${path}`),
];

/**
 * Works out the balance with a trucker, to the cent. The rest of an invoice that was paid in part counts as open. Money that was
 * paid too much counts against it, such as for an invoice that was then voided.
 */
export class BalanceRoute extends Route {
  @tracked accessor currentStep = 0;

  override modelTask = modelTask(this, function* () {
    const [queryAll, clock, trucker] = [this.use(QueryAll), this.use(Clock), this.param('trucker_id')];
    this.currentStep = 0;

    const payments = yield* this.step(1500, this.enclosing(PaymentsRoute).modelTask.wait());
    yield* this.step(10, all(payments.map((payment) => payment.addInvoicesToLineItemsTask.perform())));
    const invoicesWithPayments = uniq(
      compact(payments.flatMap(({ linkedLineItems }) => linkedLineItems.map(({ invoice }) => invoice))),
    );

    const invoicesWithoutPayments = yield* this.step(
      1500,
      queryAll.perform('trucker-invoice', {
        filter: { seller: trucker, 'not-id': invoicesWithPayments.map(({ id }) => id).join(',') },
      }),
    );
    const unpaidInvoices = [
      ...invoicesWithPayments.filter((invoice) => invoice.dueAfter(payments) !== 0),
      ...standingInvoices(invoicesWithoutPayments),
    ].map((invoice) => ({ invoice, due: invoice.dueAfter(payments) }));
    const uninvoicedTimeCards = yield* this.step(
      1500,
      queryAll.perform('time-card', {
        filter: { trucker, 'not-trucker-invoiced': true },
        include: CARD_INCLUDES,
      }),
    );
    const shiftsWithoutTimeCards = yield* this.step(
      1500,
      queryAll.perform('tender-job-schedule-shift', {
        filter: {
          trucker,
          cancelled: false,
          'related-tender-status': 'accepted',
          'on-time-card': false,
          'end-at-max': formatInZone(clock.now(), 'YYYY-MM-DD[T]HH:mm:ssZ', readersZone(clock)),
        },
        include: SHIFT_INCLUDES,
      }),
    );
    yield* sleep(1000);

    return { unpaidInvoices, uninvoicedTimeCards, shiftsWithoutTimeCards };
  });

  /** Shows each step long enough to be read. */
  private *step<T>(milliseconds: number, work: Run<T>): Flow<T> {
    const result = yield* waitAtLeast(milliseconds, work);
    this.currentStep += 1;
    return result;
  }
}
