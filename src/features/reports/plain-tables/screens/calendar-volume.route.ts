/*
 * Holds the calendar volume's filters, a date range and a grouping, in the screen state, and
 * translates the grouping into the levels of the summary query.
 */
import { Route } from '@core/router/route';
import { lookUp } from '@lib/values/objects';
import { filters } from '@ui/filters/filters';
import { THIS_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

/**
 * A month is grouped with its year, so that March of two different years makes two rows.
 */
const LEVELS = { month: ['year', 'month'], year: ['year'] };

class CalendarVolumeScreen extends reportScreen(
  { ...THIS_YEAR, as: ['startDate', 'endDate'] },
  {
    summaryBy: filters.choice({
      as: 'summaryBy',
      label: 'Tons by',
      options: ['month', 'year'],
      isStanding: true,
      sentAs: false,
    }),
  },
) {
  /** How the volume is grouped. Without a choice in the address, it is by day. */
  get levels(): string[] {
    return lookUp(LEVELS, this.summaryBy) ?? ['date'];
  }
}

export class CalendarVolumeRoute extends Route {
  override screen = this.screenState(CalendarVolumeScreen);
}
