import { Route } from '@core/router/route';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { lookUp } from '@lib/values/objects';
import { filters } from '@ui/filters/filters';
import { THIS_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

export const GROUPINGS = {
  'year-and-month': ['year', 'month'],
  'job-number': ['customer', 'job_number'],
  customer: ['customer'],
  trucker: ['trucker'],
};

const OFFERED_PERIODS = ['Past 6 Months', 'This Year', 'Previous Year'];

class ProfitabilityScreen extends reportScreen(
  {
    ...THIS_YEAR,
    presets: (today) => THIS_YEAR.presets(today).filter(({ label }) => OFFERED_PERIODS.includes(label)),
    as: ['startOnMin', 'startOnMax'],
  },
  {
    groupBy: filters.choice({
      as: 'groupBy',
      label: 'Group By',
      options: Object.keys(GROUPINGS),
      default: 'year-and-month',
      isClearable: false,
      isStanding: true,
      sentAs: false,
    }),
    businessUnits: recordFilters.businessUnit({
      as: 'businessUnits',
      label: 'Business Units',
      isMultiple: true,
      sentAs: 'business_unit',
    }),
  },
) {
  /** The columns by which the report is grouped. Empty if the address has an unknown grouping. */
  get groupingKeys(): readonly string[] {
    return lookUp(GROUPINGS, this.groupBy) ?? [];
  }
}

export class ProfitabilityRoute extends Route {
  override screen = this.screenState(ProfitabilityScreen);
}
