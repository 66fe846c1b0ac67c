import { Service } from '@core/services/service';

/** Whether the user is coming back to a list, which must then be as long as it was. `app/` fills it from the scroller. */
export class BackTransition extends Service {
  get hasBackTransition(): boolean {
    return false;
  }
}
