import { Route } from '@core/router/route';
import { MaterialSitePicker } from '@features/record-controls/pickers/material-pickers';
import { asCommaList, recordFilters } from '@features/record-controls/pickers/record-filters';
import type { DayRange } from '@lib/dates/day-ranges';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { FilterContext, FilterHost, FilterInputProps } from '@ui/filters/filter';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { shownDays } from '@ui/filters/shown-days';
import { WINDOW_LABELS } from '../window-materials';

const DAYS_SHOWN = 7;
const MOST_DAYS = 31;

class DemandForecastScreen extends filteredScreen({
  startOn: filters.dayRange({ label: 'Days', end: 'endOn', isLeading: true, daysOf }),
  endOn: filters.day(),
  materialSites: {
    input: (props: FilterInputProps, { screen }: FilterContext) => (
      <MaterialSitePicker {...asCommaList(props)} supplierId={screen.use(NavHierarchy).materialSupplierId} />
    ),
  },
  baseMaterial: recordFilters.baseMaterialType(),
  direction: filters.choice({ options: ['outbound', 'inbound'] }),
  window: filters.choice({
    options: (['day', 'night', 'full'] as const).map((value) => ({ value, label: WINDOW_LABELS[value] })),
  }),
  customers: recordFilters.customer({ isMultiple: true }),
  excludedCustomers: recordFilters.customer({ label: 'Except Customers', isMultiple: true }),
  status: filters.choice({ options: ['editing', 'submitted', 'rejected', 'approved', 'complete'] }),
}) {
  get days(): DayRange {
    return daysOf(this);
  }
}

/** Limits the days to a month, because the table has a column for each day. */
function daysOf(screen: FilterHost): DayRange {
  const { timeZoneId } = screen.use(NavHierarchy);

  return shownDays(screen, { timeZoneId, count: DAYS_SHOWN, most: MOST_DAYS });
}

export class DemandForecastRoute extends Route {
  override screen = this.screenState(DemandForecastScreen);
}
