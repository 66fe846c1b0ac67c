import { formatMinutes } from '@lib/dates/format-duration';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { observer } from 'mobx-react-lite';
import type { ShiftMovement } from '../tracks/driver-movement-fetcher';

const minutes = (count: number | undefined) => (count === undefined ? null : `${Math.round(count)} min`);

/** A shift's movement in three figures. */
export const MovementFigures = observer(function MovementFigures({ movement }: { movement: ShiftMovement }) {
  return (
    <CardCells>
      <CardCell label="Tracked">{formatMinutes(movement.trackedMinutes)}</CardCell>
      <CardCell label="Median drive">{minutes(movement.isDrivingMedianMinutes)}</CardCell>
      <CardCell label="Median stop">{minutes(movement.isNotDrivingMedianMinutes)}</CardCell>
    </CardCells>
  );
});
