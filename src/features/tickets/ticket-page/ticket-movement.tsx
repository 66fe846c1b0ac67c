import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import { DriverMovementChart } from '@features/driver-movement/chart/driver-movement-chart';
import { DriverMovementAnalysis } from '@features/driver-movement/ticket-analysis/driver-movement-analysis';
import type { ShiftMovement } from '@features/driver-movement/tracks/driver-movement-fetcher';
import { MovementMap } from '@features/driver-movement/tracks/movement-map';
import { ticketsOfShift } from '@features/driver-movement/tracks/tickets-of-shift';
import { trackOf } from '@features/driver-movement/tracks/track';
import {
  TICKET_MOVEMENT_INCLUDES,
  useDriverMovement,
} from '@features/driver-movement/tracks/use-driver-movement';
import type { TicketProps } from '@features/tickets/statuses/ticket-status';
import { Card, CardBody } from '@ui/cards/card';
import { Loaded } from '@ui/states/loaded';
import { computed } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';
import { maxDistanceBetweenSites } from './ticket-checks';

const NO_POSITIONS = { title: 'No positions were recorded for this shift', isCompact: true };

/** Shows the truck's track, with the part after the ticket's time highlighted. */
export const TicketMovement = observer(function TicketMovement({ ticket }: TicketProps) {
  const shift = ticket.trip?.tenderJobScheduleShift;
  const loading = useDriverMovement({
    planId: ticket.likelyJobProductionPlanId ?? ticket.jobProductionPlanId,
    shiftId: shift?.id,
    driverId: shift?.sellerOperationsContactId,
    include: TICKET_MOVEMENT_INCLUDES,
  });

  return (
    <Card title="Driver Movement" icon="route">
      <Loaded from={loading} empty={NO_POSITIONS}>
        {(movement) => <Recording {...{ ticket, movement }} />}
      </Loaded>
    </Card>
  );
});

const Recording = observer(function Recording({
  ticket,
  movement,
}: TicketProps & { movement: ShiftMovement }) {
  const store = useService(Store);
  const ofShift = ticketsOfShift(store, movement.tenderJobScheduleShiftId);
  const coordinates = useMemo(
    () =>
      computed(() =>
        trackOf(movement).samples.filter(({ at }) => Number(at) >= Number(ticket.transactionAt)),
      ),
    [movement, ticket],
  ).get();

  return (
    <>
      <CardBody>
        <DriverMovementChart
          isReadOnly
          movement={movement}
          selectedMaterialTransaction={ticket}
          maxDistanceBetweenSites={maxDistanceBetweenSites(ofShift) || undefined}
        />
      </CardBody>
      <DriverMovementAnalysis materialTransaction={ticket} driverMovement={movement} />
      <CardBody className="text-ink-muted">Where the truck went from the ticket’s time on</CardBody>
      <MovementMap movement={movement} highlighted={coordinates} />
    </>
  );
});
