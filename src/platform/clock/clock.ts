import { Service } from '@core/services/service';
import type { Run } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';

/** The present moment. Tests provide their own to stand at a chosen time. */
export class Clock extends Service {
  /** The device's zone, guessed once at the start. */
  readonly timeZoneId: string = new Intl.DateTimeFormat().resolvedOptions().timeZone;

  now(): Date {
    return new Date();
  }

  /** A pause before what the frame asks for of its own accord. Tests have none, or never end it. */
  afterPage(milliseconds: number): Run<void> {
    return sleep(milliseconds);
  }
}
