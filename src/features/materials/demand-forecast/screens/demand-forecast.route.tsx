import { Route } from '@core/router/route';
import { MaterialSitePicker } from '@features/record-controls/pickers/material-pickers';
import { asCommaList, recordFilters } from '@features/record-controls/pickers/record-filters';
import { addDays, type Day, dayOf, daysApart, isValidIsoDate } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { Clock } from '@platform/clock/clock';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import type { FilterContext, FilterInputProps } from '@ui/filters/filter';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { WINDOW_LABELS } from '../window-materials';

const DAYS_SHOWN = 7;
const MOST_DAYS = 31;

class DemandForecastScreen extends filteredScreen({
  startOn: {
    label: 'Days',
    isLeading: true,
    companion: 'endOn',
    input: ({ label, size, isLabelHidden }: FilterInputProps, { screen }: FilterContext) => (
      <DateRangeFilter
        {...{ label, size, isLabelHidden }}
        offersSingleDay
        value={daysOf(screen)}
        onChange={({ startOn, endOn }) => {
          screen.changeParam('startOn', startOn);
          screen.changeParam('endOn', endOn);
        }}
      />
    ),
  },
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
  status: filters.choice({ options: ['editing', 'submitted', 'rejected', 'approved', 'complete'] }),
}) {
  get days(): DayRange {
    return daysOf(this);
  }
}

/** The coming week, unless the address names days. Each day is a column, so a range is cut at a month. */
function daysOf(screen: FilterContext['screen']): DayRange {
  const dayIn = (name: string): Day | undefined =>
    isValidIsoDate(screen.filterValue(name)) ? screen.filterValue(name) : undefined;

  const startOn = dayIn('startOn') ?? dayOf(screen.use(Clock).now(), screen.use(NavHierarchy).timeZoneId);
  const endOn = dayIn('endOn');
  const span = endOn && endOn >= startOn ? daysApart(startOn, endOn) : DAYS_SHOWN - 1;

  return { startOn, endOn: addDays(startOn, Math.min(span, MOST_DAYS - 1)) };
}

export class DemandForecastRoute extends Route {
  override screen = this.screenState(DemandForecastScreen);
}
