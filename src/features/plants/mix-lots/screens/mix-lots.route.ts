import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { type Day, dayOf, endOfDay, startOfDay } from '@lib/dates/day';
import { isValidDate } from '@lib/dates/instant';
import { Clock } from '@platform/clock/clock';
import {
  READING_INTERVALS,
  type ReadingInterval,
} from '@records/plant-readings/material-site-reading-summary';
import { requireAdmin } from '@session/guards/guards';
import { fullWidth } from '@session/layout/container';

class MixLotsScreen extends Screen {
  /** Instants. The page shows the day of the first. */
  @queryParam({ replace: true }) accessor startOn = '';
  @queryParam({ replace: true }) accessor endOn = '';
  @queryParam({ replace: true }) accessor interval = '';
  @queryParam({ replace: true }) accessor materialSiteMeasures = '2';
  @queryParam({ replace: true }) accessor materialSiteReadingMaterialTypes = '';

  dayIn(timeZoneId: string): Day {
    return dayOf(isValidDate(this.startOn) ? this.startOn : this.use(Clock).now(), timeZoneId);
  }

  get readingInterval(): ReadingInterval {
    return READING_INTERVALS.find((interval) => interval === this.interval) ?? 'half_hour';
  }

  showDay(day: Day, timeZoneId: string): void {
    this.startOn = startOfDay(day, timeZoneId).toISOString();
    this.endOn = endOfDay(day, timeZoneId).toISOString();
  }
}

export class MixLotsRoute extends Route {
  override screen = this.screenState(MixLotsScreen);
  override behaviours = [requireAdmin(), fullWidth()];
}
