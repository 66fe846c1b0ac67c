import { Service } from '@core/services/service';

/** Tells polls to pause, for example while the user is idle. `app/` provides the real service. */
export class PollGate extends Service {
  get isSafeToPoll(): boolean {
    return true;
  }
}
