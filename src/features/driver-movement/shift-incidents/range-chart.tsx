import type { Zone } from '@lib/dates/zone';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { DriverMovementChart } from '../chart/driver-movement-chart';
import type { TimeRange } from '../tracks/track';
import { useDriverMovement } from '../tracks/use-driver-movement';

interface Props {
  planId: string;
  shiftId: string;
  driverId: string;
  timeZoneId: Zone;
  onPick: (range: TimeRange) => void;
}

/** Shows a shift's movement, on which the user selects a range of time. */
export const RangeChart = observer(function RangeChart({ timeZoneId, onPick, ...shift }: Props) {
  return (
    <Loaded from={useDriverMovement(shift)} empty={{ title: 'No movements were recorded', isCompact: true }}>
      {(movement) => (
        <DriverMovementChart
          {...{ movement, timeZoneId }}
          isReadOnly
          onHighlightEnd={(_, range) => range && onPick(range)}
        />
      )}
    </Loaded>
  );
});
