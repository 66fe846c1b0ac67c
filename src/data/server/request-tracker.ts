import { Service } from '@core/services/service';
import { Listeners } from '@platform/events/listeners';
import { Page } from '@platform/page/page';

const TOLERATED_REFUSALS = 20;

/** Reloads the page after many refusals in a row. They mean that the client has a wrong idea of its session. */
export class RequestTracker extends Service {
  /** Called with each response that refuses the access token. */
  readonly tokenRefusals = new Listeners();

  private forbiddenCount = 0;

  triggerResponseCounter(status: number): void {
    if (status === 401) this.tokenRefusals.emit();

    this.forbiddenCount = status === 403 ? this.forbiddenCount + 1 : 0;

    if (this.forbiddenCount > TOLERATED_REFUSALS) this.use(Page).reload();
  }
}
