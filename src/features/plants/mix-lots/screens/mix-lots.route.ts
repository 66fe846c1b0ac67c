import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { type Day, dayOf, endOfDay, startOfDay } from '@lib/dates/day';
import { isValidDate } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import {
  READING_INTERVALS,
  type ReadingInterval,
} from '@records/plant-readings/material-site-reading-summary';
import { fullWidth } from '@session/layout/container';

class MixLotsScreen extends Screen {
  /**
   * The start and the end of the period, as times. If one is missing, the page shows the whole day of the other. Without both, it
   * shows today.
   */
  @queryParam({ replace: true }) accessor startOn = '';
  @queryParam({ replace: true }) accessor endOn = '';
  @queryParam({ replace: true }) accessor interval = '';
  @queryParam({ replace: true }) accessor materialSiteMeasures = '2';
  @queryParam({ replace: true }) accessor materialSiteReadingMaterialTypes = '';

  periodIn(timeZoneId: Zone, now: Date): { startAt: Date; endAt: Date } {
    const [start, end] = [this.startOn, this.endOn].map((text) =>
      isValidDate(text) ? new Date(text) : null,
    );
    if (start && end && start < end) return { startAt: start, endAt: end };

    const day = dayOf(start ?? end ?? now, timeZoneId);
    return { startAt: startOfDay(day, timeZoneId), endAt: endOfDay(day, timeZoneId) };
  }

  get readingInterval(): ReadingInterval {
    return READING_INTERVALS.find((interval) => interval === this.interval) ?? 'half_hour';
  }

  /** Shows a day. Today is not written into the address, so that a page which stays open changes to the new day at midnight. */
  showDay(day: Day, timeZoneId: Zone): void {
    const isToday = day === this.use(DateTimeFormatter).today(timeZoneId);
    this.startOn = isToday ? '' : startOfDay(day, timeZoneId).toISOString();
    this.endOn = isToday ? '' : endOfDay(day, timeZoneId).toISOString();
  }
}

export class MixLotsRoute extends Route {
  override screen = this.screenState(MixLotsScreen);
  override behaviours = [fullWidth()];
}
