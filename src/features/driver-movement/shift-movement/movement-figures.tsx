import { formatHoursMinutes } from '@lib/dates/format-duration';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { observer } from 'mobx-react-lite';
import type { ShiftMovement } from '../tracks/driver-movement-fetcher';

export const MovementFigures = observer(function MovementFigures({ movement }: { movement: ShiftMovement }) {
  return (
    <CardCells>
      <CardCell label="Tracked">{formatHoursMinutes(movement.trackedMinutes)}</CardCell>
      <CardCell label="Median drive">{formatHoursMinutes(movement.isDrivingMedianMinutes)}</CardCell>
      <CardCell label="Median stop">{formatHoursMinutes(movement.isNotDrivingMedianMinutes)}</CardCell>
    </CardCells>
  );
});
