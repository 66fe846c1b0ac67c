import { Service } from '@core/services/service';

/** Closed while the user is idle or polling is paused. `app/` fills it from the session user. */
export class PollGate extends Service {
  get isSafeToPoll(): boolean {
    return true;
  }
}
