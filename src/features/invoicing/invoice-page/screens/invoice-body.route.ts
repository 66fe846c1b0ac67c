import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { InvoiceRoute } from './invoice.route';

/** The time that the browser needs to draw a card's attachments. */
const MS_PER_CARD = 1500;

class InvoiceBodyScreen extends Screen {
  /** "compact", "detailed", or both with a comma. */
  @queryParam({ replace: true }) accessor selectedInvoiceView = 'compact';
  @tracked accessor showZeroAmountLineItems = false;
  /** Reverses the time cards of the detailed view, which are in the order of their numbers. */
  @tracked accessor isLastCardFirst = false;
}

export class InvoiceBodyRoute extends Route {
  override screen = this.screenState(InvoiceBodyScreen);

  @tracked accessor isPrintingRequested = false;
  @tracked accessor isReadyToPrint = false;

  readonly getPrintReadyTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const cardCount = this.enclosing(InvoiceRoute).modelTask.value?.timeCards.length ?? 0;

    this.isPrintingRequested = true;
    if (this.screen.selectedInvoiceView !== 'compact') yield* sleep(MS_PER_CARD * cardCount);
    this.isReadyToPrint = true;
  });

  readonly cancelPrintMode = (): void => {
    this.getPrintReadyTask.cancelAll();
    this.isPrintingRequested = false;
    this.isReadyToPrint = false;
  };

  override setup(): void {
    this.cancelPrintMode();
  }
}
