import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { SHIFT_LIST_FILTERS } from '@features/shifts/tender-shifts/shift-list-filters';
import { endOfDay, isValidIsoDate, startOfDay } from '@lib/dates/day';
import { formatInZone } from '@lib/dates/format-in-zone';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import { TENDER_STATUSES } from '@records/tenders/tender-statuses';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';

const { jobNameOrNumber, ...SHIFT_FILTERS } = SHIFT_LIST_FILTERS;

export class TendersScreen extends filteredScreen({
  jobNameOrNumber,
  status: filters.choice({ options: TENDER_STATUSES, default: 'all' }),
  ...SHIFT_FILTERS,
  materialSite: recordFilters.materialSite({ sentAs: 'material-site' }),
  materialType: recordFilters.materialType({ sentAs: 'material-type' }),
  trailerClassification: recordFilters.trailerClassification({ sentAs: 'trailer-classification' }),
}) {
  /** A single day takes precedence over a range. A range without both ends does not filter. */
  get dateFilter(): Record<string, string> {
    const day = this.shiftStartDate;
    const [first, last] = day ? [day, day] : [this.shiftStartMin, this.shiftStartMax];
    if (!isValidIsoDate(first) || !isValidIsoDate(last)) return {};

    const zone = readersZone(this.use(Clock));
    const withOffset = (instant: Date) => formatInZone(instant, 'YYYY-MM-DD[T]HH:mm:ssZ', zone);

    return {
      'start-at-min': withOffset(startOfDay(first, zone)),
      'start-at-max': withOffset(endOfDay(last, zone)),
    };
  }
}
