import { useService } from '@core/services/use-service';
import { useRecord } from '@data/loading/use-record';
import { Store } from '@data/store/store';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import type { FilterContext, FilterInputProps } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';

const MOST_OFFERED = 50;

const JobSiteFilter = observer(function JobSiteFilter(props: FilterInputProps) {
  const store = useService(Store);
  const { customerId } = useService(NavHierarchy);

  const { records, ...search } = useServerSearch(
    (q) =>
      store.query('job-site', {
        filter: { q, ...(customerId && { customer: customerId }) },
        sort: '-created-at',
        page: { limit: MOST_OFFERED },
      }),
    { minLength: 1 },
  );

  return (
    <Select<string>
      {...props}
      {...search}
      options={idOptions(records, 'name')}
      selectedLabel={useRecord('job-site', props.value)?.name}
    />
  );
});

/** One control for three parameters: a single day is `shiftStartDate`, and a range is `shiftStartMin` to `shiftStartMax`. */
const ShiftDaysFilter = observer(function ShiftDaysFilter(
  props: FilterInputProps & Pick<FilterContext, 'screen'>,
) {
  const { value, onChange, isClearable: _, screen, ...look } = props;

  function setDays(startOn: string | null, endOn: string | null) {
    const isRange = Boolean(startOn && endOn && startOn !== endOn);

    screen.changeParam('shiftStartDate', isRange ? null : startOn);
    onChange(isRange ? startOn : null);
    screen.changeParam('shiftStartMax', isRange ? endOn : null);
  }

  const day = screen.filterValue('shiftStartDate');
  const last = screen.filterValue('shiftStartMax');
  // Half a range, as an address may have it, restricts nothing.
  const range = value && last ? { startOn: value, endOn: last } : undefined;

  return (
    <DateRangeFilter
      {...look}
      offersSingleDay
      value={day ? { startOn: day, endOn: day } : range}
      onChange={({ startOn, endOn }) => setDays(startOn, endOn)}
      onClear={() => setDays(null, null)}
    />
  );
});

/** The filters of lists of offered shifts. The route turns the three date parameters into the server's bounds. */
export const SHIFT_LIST_FILTERS = {
  jobNameOrNumber: filters.search({ label: 'Job name or number', sentAs: 'job-name-or-number' }),
  shiftStartMin: filters.day({
    label: 'Shifts starting',
    sentAs: false,
    companion: 'shiftStartMax',
    input: (props, { screen }) => <ShiftDaysFilter {...props} screen={screen} />,
  }),
  shiftStartMax: filters.day({ sentAs: false }),
  shiftStartDate: { label: 'Day', sentAs: false },
  jobSite: { sentAs: 'job-site', input: (props: FilterInputProps) => <JobSiteFilter {...props} /> },
  withFlexibleShifts: filters.yesNo({
    label: 'Flexible',
    default: 'all',
    yes: 'With flexible shifts',
    no: 'Without flexible shifts',
    sentAs: 'has-flexible-shifts',
  }),
} as const;
