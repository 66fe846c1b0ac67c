import { Service } from '@core/services/service';

/** The present moment. Tests provide their own to stand at a chosen time. */
export class Clock extends Service {
  now(): Date {
    return new Date();
  }
}
