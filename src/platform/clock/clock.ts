import { Service } from '@core/services/service';

/** The present moment. Tests provide their own to stand at a chosen time. */
export class Clock extends Service {
  /** The device's zone, guessed once at the start. */
  readonly timeZoneId: string = new Intl.DateTimeFormat().resolvedOptions().timeZone;

  now(): Date {
    return new Date();
  }
}
