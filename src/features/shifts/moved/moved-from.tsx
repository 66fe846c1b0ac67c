import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { observer } from 'mobx-react-lite';
import type { ShiftProps } from '../frame/shift';
import { ACCEPTED_SHIFT, ACCEPTED_SHIFT_QUERY } from './records/accepted-shift';

/** Shows the start to which the trucker agreed, if the shift has been moved since. */
export const MovedFrom = observer(function MovedFrom({ shift: { id, startAt } }: ShiftProps) {
  const store = useService(Store);
  const formatWhen = useFormatWhen();
  const { value: shift } = useComputedTask([id, startAt], () =>
    store.find(ACCEPTED_SHIFT, id, { reload: true, ...ACCEPTED_SHIFT_QUERY }),
  );

  return (
    shift?.movedFrom && (
      <span className="block text-warning-ink">
        Moved from {formatWhen(shift.movedFrom, { timeZone: zoneOf(shift) })}
      </span>
    )
  );
});
