import { useService } from '@core/services/use-service';
import { dayOf } from '@lib/dates/day';
import { addHours, startOfMinute } from '@lib/dates/instant';
import { normalizeEndAt } from '@lib/dates/time-ranges';
import type { Zone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import { TimeInput } from '@ui/dates/time-input';
import { FieldSet } from '@ui/inputs/field-set';
import type { InputProps } from '@ui/inputs/input-props';

export interface TimeRange {
  startAt: Date;
  endAt: Date;
}

interface Props extends InputProps<{ startAt?: Date | null; endAt?: Date | null }, TimeRange> {
  timeZoneId: Zone;
}

/** Takes a start and an end. By default, they are now and an hour later. An end earlier on the clock falls on the next day. */
export function TimeRangeInput(props: Props) {
  const { label, value, onChange, onCommit, timeZoneId, size } = props;
  const clock = useService(Clock);

  const startAt = value?.startAt ?? startOfMinute(clock.now());
  const endAt = value?.endAt ?? addHours(startAt, 1);
  const endsOnAnotherDay = dayOf(startAt, timeZoneId) !== dayOf(endAt, timeZoneId);

  const change = (range: TimeRange) =>
    onChange({ ...range, endAt: normalizeEndAt(range.startAt, range.endAt, timeZoneId) });
  const shared = { timeZoneId, size, onCommit, isLabelHidden: true };

  return (
    <FieldSet {...props} layoutClassName="items-center">
      <TimeInput
        {...shared}
        label={`${label}: start`}
        value={startAt}
        onChange={(time) => change({ startAt: time, endAt })}
      />
      <span className="text-ink-subtle">to</span>
      <div className="flex items-center gap-2">
        <TimeInput
          {...shared}
          label={`${label}: end`}
          value={endAt}
          onChange={(time) => change({ startAt, endAt: time })}
        />
        {endsOnAnotherDay && <span className="text-xs text-ink-subtle">Next day</span>}
      </div>
    </FieldSet>
  );
}
