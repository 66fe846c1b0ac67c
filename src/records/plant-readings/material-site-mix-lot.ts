import { belongsTo, string, number, day, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';
import { hoursBetween } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';

/**
 * A time during which a plant mixed the same material without a break. In field names, AC is asphalt cement and AGG is aggregate.
 */
export class MaterialSiteMixLot extends record('material-site-mix-lot', {
  startAt: dateTime,
  endAt: dateTime,
  readingAtMax: dateTime,
  startOn: day,
  timeZoneId: string<Zone>(),
  tonsPerHourAvg: number,
  acTonsPerHourAvg: number,
  aggTonsPerHourAvg: number,
  temperatureAvg: number,
  acTemperatureAvg: number,

  materialSite: belongsTo('material-site'),
  materialSiteReadingMaterialType: belongsTo('material-site-reading-material-type'),
  materialType: belongsTo('material-type'),
}) {
  /** The hours up to the last reading, because the averages do not cover the time after it. */
  get durationHours() {
    return this.startAt && this.readingAtMax ? hoursBetween(this.startAt, this.readingAtMax) : 0;
  }

  get tons() {
    return (this.tonsPerHourAvg ?? 0) * this.durationHours;
  }

  get acTons() {
    return (this.acTonsPerHourAvg ?? 0) * this.durationHours;
  }

  get aggTons() {
    return (this.aggTonsPerHourAvg ?? 0) * this.durationHours;
  }
}
