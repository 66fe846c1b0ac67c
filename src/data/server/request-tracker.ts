import { Service } from '@core/services/service';
import { Listeners } from '@platform/events/listeners';
import { Page } from '@platform/page/page';

const TOLERATED_REFUSALS = 20;

/** A long row of refusals means that the session is not what the client takes it for, which a fresh start mends. */
export class RequestTracker extends Service {
  /** Told of each response by which the server no longer takes the token. */
  readonly tokenRefusals = new Listeners();

  private forbiddenCount = 0;

  triggerResponseCounter(status: number): void {
    if (status === 401) this.tokenRefusals.emit();

    this.forbiddenCount = status === 403 ? this.forbiddenCount + 1 : 0;

    if (this.forbiddenCount > TOLERATED_REFUSALS) this.use(Page).reload();
  }
}
