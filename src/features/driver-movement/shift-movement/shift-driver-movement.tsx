import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import { CardBody } from '@ui/cards/card';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { DriverMovementChartProps } from '../chart/chart-props';
import { DriverMovementChart } from '../chart/driver-movement-chart';
import type { ShiftMovement } from '../tracks/driver-movement-fetcher';
import { MovementMap } from '../tracks/movement-map';
import { ticketsOfShift } from '../tracks/tickets-of-shift';
import type { Sample } from '../tracks/track';
import { useDriverMovement } from '../tracks/use-driver-movement';
import { MeasuredLoads } from './measured-loads';
import { MovementFigures } from './movement-figures';

const INCLUDES = [
  'job-production-plan',
  'job-production-plan.job-production-plan-material-sites',
  'job-production-plan.job-production-plan-material-sites.material-site',
  'job-production-plan.job-site-times',
  'job-production-plan.job-site-times.user',
];

const NO_POSITIONS = {
  icon: 'route',
  title: 'No positions have been recorded',
  description: "The driver's phone reports them while the shift is under way.",
} as const;

type ChartProps = Omit<DriverMovementChartProps, 'movement' | 'showsTrips' | 'onHighlightEnd'>;

interface ShiftDriverMovementProps extends ChartProps {
  planId: Maybe<string>;
  driverId: Maybe<string>;
  tenderJobScheduleShiftId: Maybe<string>;
}

/** Shows where a driver went on a shift, with figures, a chart, a map and the loads. Place it in a card. */
export const ShiftDriverMovement = observer(function ShiftDriverMovement(props: ShiftDriverMovementProps) {
  const { planId, driverId, tenderJobScheduleShiftId: shiftId, ...chartProps } = props;
  const loading = useDriverMovement({ planId, driverId, shiftId, include: INCLUDES });

  return (
    <Loaded from={loading} empty={NO_POSITIONS}>
      {(movement) => <LoadedMovement key={movement.id} {...chartProps} movement={movement} />}
    </Loaded>
  );
});

const LoadedMovement = observer(function LoadedMovement(props: ChartProps & { movement: ShiftMovement }) {
  const { movement } = props;
  const store = useService(Store);
  const [highlighted, setHighlighted] = useState<readonly Sample[] | null>(null);
  if (movement.relativeLocationValues.length === 0) return <EmptyState {...NO_POSITIONS} />;

  // The chart below loads these tickets into the store.
  const ofShift = ticketsOfShift(store, movement.tenderJobScheduleShiftId);
  const tickets = (props.materialTransactions ?? sortBy(ofShift, 'transactionAt')).filter(
    (ticket) => !ticket.isNew && ticket.isNotInvalidated,
  );

  return (
    <>
      <MovementFigures movement={movement} />
      <CardBody>
        <DriverMovementChart
          {...props}
          showsTrips
          timeCards={props.timeCards ?? movement.tenderJobScheduleShift?.timeCards}
          jobSiteTimes={props.jobSiteTimes ?? movement.jobProductionPlan?.jobSiteTimes}
          onHighlightEnd={(coordinates) => setHighlighted(coordinates.length > 0 ? coordinates : null)}
        />
      </CardBody>
      <MovementMap movement={movement} highlighted={highlighted} />
      {tickets.length > 0 && <MeasuredLoads movement={movement} tickets={tickets} />}
    </>
  );
});
