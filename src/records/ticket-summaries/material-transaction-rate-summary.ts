import { cached } from '@core/reactive/cached';
import { lazy } from '@core/reactive/lazy';
import { belongsTo, string, dateTime, json, list } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import type { Day } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { uniq } from '@lib/lists/uniq';
import { safeDivide } from '@lib/numbers/arithmetic';
import { type Numeric, toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { type HourTonsStatistics, hourTonsStatistics } from './hour-tons-statistics';

interface HourRow {
  date: Day;
  hour: Numeric;
  tons_sum: Numeric;
}

interface Statistics {
  mean: Numeric;
  standard_deviation: Numeric;
}

const HOURS = Array.from({ length: 24 }, (_, hour) => hour);

const countDays = (rows: readonly HourRow[]) => uniq(rows.map((row) => row.date)).length;

/** Saving one asks the server how many tons a site sold in each hour of a period. */
export class MaterialTransactionRateSummary extends record(
  'material-transaction-rate-summary',
  {
    materialSite: belongsTo('material-site'),
    groupBy: string({ default: 'hour' }),
    materialTypeHierarchies: string,
    startAt: dateTime,
    endAt: dateTime,
    timeZoneId: string<Zone>(),

    results: list<HourRow>({ readOnly: true }),
    /** The hours with sales. All others are left out. */
    sparseResults: list<HourRow>({ readOnly: true }),
    descriptiveStatistics: json<Statistics>({ readOnly: true }),
    sparseDescriptiveStatistics: json<Statistics>({ readOnly: true }),
  },
  { isInquiry: true },
) {
  get totalTons() {
    return sumBy(this.sparseResults, 'tons_sum');
  }

  get sellingHoursCount() {
    return this.sparseResults.length;
  }

  get totalHoursCount() {
    return this.results.length;
  }

  get sellingDaysCount() {
    return countDays(this.sparseResults);
  }

  get totalDaysCount() {
    return countDays(this.results);
  }

  get sellingDaysPct() {
    return safeDivide(this.sellingDaysCount, this.totalDaysCount);
  }

  get sellingHoursPct() {
    return safeDivide(this.sellingHoursCount, this.totalHoursCount);
  }

  get hours(): readonly number[] {
    return HOURS;
  }

  @cached get statisticsByHour(): HourTonsStatistics[] {
    return HOURS.map((hour) => {
      const rows = this.results.filter((row) => toNumber(row.hour) === hour);
      return hourTonsStatistics(
        hour,
        rows.map((row) => toNumber(row.tons_sum) ?? 0),
      );
    });
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({ materialSite: validates.presence() }));
  }
}
