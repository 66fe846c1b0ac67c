import { sumBy } from '@lib/numbers/statistics';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { observer } from 'mobx-react-lite';
import { driverDaysOf } from './driver-entries';
import type { BoardProps } from './status-board';

/** Shows the day's totals. */
export const Totals = observer(function Totals({ board }: BoardProps) {
  const days = driverDaysOf(board.shifts);
  // Counts only shifts that are still on. The driver days would also have those that were called off.
  const shifts = board.status.dayShifts.filter(({ truckerShiftSet: day }) => day && days.includes(day));
  const expected = sumBy(shifts, (shift) => shift.jobScheduleShift?.expectedMaterialTransactionCount ?? 0);
  const lateCount = board.lateDriverIds.size;

  return (
    <Card shouldAnimate={false}>
      <CardCells>
        <CardCell label="Drivers">{board.entries.length}</CardCell>
        <CardCell label="Not checked in" tone={lateCount > 0 ? 'red' : undefined} hint="after their start">
          {lateCount}
        </CardCell>
        <CardCell
          label="Loads"
          hint={expected > 0 && `of ${expected} expected`}
          isLoading={board.status.tickets.isLoading}
        >
          {sumBy(shifts, ({ loads }) => loads.length)}
        </CardCell>
      </CardCells>
    </Card>
  );
});
