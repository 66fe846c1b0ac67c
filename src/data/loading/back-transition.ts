import { Service } from '@core/services/service';

/**
 * Whether the user is coming back to a list. The list then loads as many rows as it had, so that the scroll position still
 * exists. `app/` provides the real service.
 */
export class BackTransition extends Service {
  get hasBackTransition(): boolean {
    return false;
  }
}
