import { paletteColor } from '@lib/colors/palette';
import { observer } from 'mobx-react-lite';
import type { ChartTrips } from '../editing/chart-trips';
import type { PseudoTrip } from '../editing/pseudo-trip';
import { Bar } from './bar';
import { Grip, TimeHandle } from './time-handle';
import type { LayerProps } from './track-layer';

export const TRIP_ENDS = [
  ['originAt', 'Left'],
  ['destinationAt', 'Arrived'],
] as const;

export function tripLabel({ record }: PseudoTrip): string {
  return `${record.origin?.name ?? 'Unknown site'} to ${record.destination?.name ?? 'Unknown site'}`;
}

/** Draws each trip as a bar. The user can drag the ends of the selected trip, if they may be changed. */
export const TripsLayer = observer(function TripsLayer(props: LayerProps & { trips: ChartTrips; y: number }) {
  const { chart, frame, trips, y } = props;
  const { selectedTrip: selected } = trips;

  return (
    <g>
      {trips.trips.map((trip) => {
        const { range, record } = trip;
        const color = record.isUnloaded ? 'grey' : 'blue';

        return (
          range && (
            <Bar
              key={record.clientId}
              {...{ frame, range, y }}
              color={trip.hasOverlaps ? 'red' : color}
              label={tripLabel(trip)}
              text={record.isUnloaded ? 'Empty' : 'Loaded'}
              isPressed={trip === selected}
              onClick={() => trips.onTripClick(trip)}
            />
          )
        );
      })}

      {TRIP_ENDS.map(([end, label]) => {
        const at = selected?.timeOf(end);
        if (!selected || !at || !selected.canEdit(end) || chart.props.isReadOnly) return null;

        return (
          <TimeHandle
            key={end}
            {...{ frame, label, at, y }}
            isMoved={!!selected.moved?.[end]}
            onMove={(time) => selected.move(end, time)}
            onDrop={selected.saveTask.start}
            onCancel={() => selected.reset()}
          >
            <Grip color={paletteColor('blue')} />
          </TimeHandle>
        );
      })}
    </g>
  );
});
