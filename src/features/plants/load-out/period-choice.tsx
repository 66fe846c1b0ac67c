import { timeOf } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { BtnGrp } from '@ui/buttons/btn-grp';
import type { Period } from './chart/load-out-layout';

interface Props {
  periods: readonly Period[];
  timeZoneId: Zone;
  /** The start of the selected period: "06:00". */
  selected: string;
  onSelect: (start: string) => void;
}

/** Limits the charts to one period of the day. It only shows if there are several. */
export function PeriodChoice({ periods, timeZoneId, selected, onSelect }: Props) {
  if (periods.length < 2) return null;

  return (
    <BtnGrp
      aria-label="Time of day"
      options={[
        { value: '', label: 'Whole Day' },
        ...periods.map(({ startAt, endAt }) => ({
          value: timeOf(startAt, timeZoneId),
          label: `${timeOf(startAt, timeZoneId)}–${timeOf(endAt, timeZoneId)}`,
        })),
      ]}
      selected={periodStarting(periods, selected, timeZoneId) ? selected : ''}
      onSelect={onSelect}
    />
  );
}

export function periodStarting(
  periods: readonly Period[],
  start: string,
  timeZoneId: Zone,
): Period | undefined {
  return periods.find(({ startAt }) => timeOf(startAt, timeZoneId) === start);
}
