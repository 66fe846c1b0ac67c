import { jobSiteFilter } from '@features/organizations/job-sites/job-site-filter';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import type { FilterContext, FilterInputProps } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';
import { observer } from 'mobx-react-lite';

/** Sets three parameters with one control. A single day is `shiftStartDate`, and a range is `shiftStartMin` to `shiftStartMax`. */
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
  // An address may have only one end of the range. Then the range does not filter.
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
    isWhole: true,
    input: (props, { screen }) => <ShiftDaysFilter {...props} screen={screen} />,
  }),
  shiftStartMax: filters.day({ sentAs: false }),
  shiftStartDate: { label: 'Day', sentAs: false },
  jobSite: jobSiteFilter({ sentAs: 'job-site' }),
  withFlexibleShifts: filters.yesNo({
    label: 'Flexible',
    default: 'all',
    yes: 'With flexible shifts',
    no: 'Without flexible shifts',
    sentAs: 'has-flexible-shifts',
  }),
} as const;
