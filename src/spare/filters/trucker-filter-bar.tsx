import { assign } from '@core/reactive/assign';
import { TruckerPicker } from '@features/record-controls/pickers/organization-pickers';
import type { Maybe } from '@lib/values/presence';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { observer } from 'mobx-react-lite';
import {
  narrowShiftDates,
  type ShiftDates,
  shiftDatesOf,
  widenShiftDates,
} from '../dates/shift-date-filters';

interface Props {
  screen: ShiftDates & { selectedTruckerId: Maybe<string> };
  /** The branch whose truckers the user can choose. Leave it out on a trucker's own list, which then has no such filter. */
  branchId?: Maybe<string>;
}

/** Filters a list of shifts by days and by trucker. */
export const TruckerFilterBar = observer(function TruckerFilterBar({ screen, branchId }: Props) {
  function chooseTrucker(selectedTruckerId: string | null) {
    const dates = selectedTruckerId ? widenShiftDates(screen) : narrowShiftDates(screen);
    assign(screen, { selectedTruckerId, ...dates });
  }

  return (
    <div className="flex flex-wrap gap-3 *:min-w-52 max-sm:*:grow">
      <DateRangeFilter
        label="Dates"
        size="sm"
        offersSingleDay
        value={{ startOn: screen.shiftDateMin ?? null, endOn: screen.shiftDateMax ?? null }}
        onChange={(range) => assign(screen, shiftDatesOf(range))}
      />

      {branchId && (
        <TruckerPicker
          label="Trucker"
          size="sm"
          blankLabel="All"
          isClearable
          branchId={branchId}
          value={screen.selectedTruckerId}
          onChange={chooseTrucker}
        />
      )}
    </div>
  );
});
