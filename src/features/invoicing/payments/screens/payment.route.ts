import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { type ModelTask, modelTask } from '@data/loading/model-task';
import { formatDay } from '@lib/dates/format-in-zone';
import { pageTitle } from '@session/layout/title-bar';
import { PaymentsRoute } from './payments.route';

type Payment = RecordOf<'trucker-invoice-payment'>;

export class PaymentRoute extends Route {
  override behaviours: Behaviour[] = [pageTitle(() => formatDay(this.modelTask.value?.paymentDate, 'll'))];

  override modelTask: ModelTask<Payment | null> = modelTask(this, function* (): Flow<Payment | null> {
    const payments = yield* this.enclosing(PaymentsRoute).modelTask.wait();
    const payment = payments.find(({ id }) => id === this.param('payment_id'));
    if (payment) yield* payment.addInvoicesToLineItemsTask.perform();

    return payment ?? null;
  });
}
