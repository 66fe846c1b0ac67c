import { Service } from '@core/services/service';
import type { Run } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';

/** Returns the present time. Tests provide a clock of their own. */
export class Clock extends Service {
  /** The device's time zone, as it was when the application started. */
  readonly timeZoneId: string = new Intl.DateTimeFormat().resolvedOptions().timeZone;

  now(): Date {
    return new Date();
  }

  /**
   * A pause that lets the page load first. See `afterPage` in `@data/server/after-page`. In tests, there
   * is no pause, or it never ends.
   */
  afterPage(milliseconds: number): Run<void> {
    return sleep(milliseconds);
  }
}
