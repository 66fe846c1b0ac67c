import { cached } from '@core/reactive/cached';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { DistanceCalculator } from '@data/directions/distance-calculator';
import { QueryAll } from '@data/loading/query-all';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { countOf } from '@lib/text/pluralize';
import { useFormatRange } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { ShiftMovement } from '../tracks/driver-movement-fetcher';
import { MovementMap } from '../tracks/movement-map';
import { minutesOf, type TimeRange, trackOf } from '../tracks/track';
import { TICKET_MOVEMENT_INCLUDES, useDriverMovement } from '../tracks/use-driver-movement';
import { haulOf, milesFromSiteAt, startsAtJobSite, staysOf } from './ticket-haul';

type Ticket = RecordOf<'material-transaction'>;

const NO_MOVEMENT = { title: 'No positions were recorded for this load', isCompact: true };

interface DriverMovementAnalysisProps {
  /** The ticket. If it is not loaded yet, give its id instead. */
  materialTransaction?: Ticket;
  materialTransactionId?: string;
  /** The movement of the ticket's shift. Without it, this component loads it. */
  driverMovement?: ShiftMovement;
}

/** Shows when and where a truck really hauled a ticket's load. Place it in a card. */
export const DriverMovementAnalysis = observer(function DriverMovementAnalysis(
  props: DriverMovementAnalysisProps,
) {
  const { materialTransaction: given, materialTransactionId, driverMovement } = props;
  const queryAll = useService(QueryAll);

  const loading = useComputedTask([given, materialTransactionId], function* ([ticket, id]) {
    if (ticket || !id) return ticket;

    const [found] = yield* queryAll.perform('material-transaction', {
      filter: { id },
      include: 'material-site,material-type,trip,trip.origin,trip.destination,job-production-plan',
      meta: { material_transaction: 'material_type_not_in_scope_reason' },
    });
    return found;
  });

  return (
    <Loaded from={loading}>
      {(ticket) =>
        driverMovement ? (
          <Analysis ticket={ticket} movement={driverMovement} />
        ) : (
          <WithMovement ticket={ticket} />
        )
      }
    </Loaded>
  );
});

const WithMovement = observer(function WithMovement({ ticket }: { ticket: Ticket }) {
  const shift = ticket.trip?.tenderJobScheduleShift;
  const loading = useDriverMovement({
    planId: ticket.jobProductionPlanId,
    shiftId: shift?.id,
    driverId: shift?.sellerOperationsContactId,
    include: TICKET_MOVEMENT_INCLUDES,
  });

  return (
    <Loaded from={loading} empty={NO_MOVEMENT}>
      {(movement) => <Analysis ticket={ticket} movement={movement} />}
    </Loaded>
  );
});

interface AnalysisProps {
  ticket: Ticket;
  movement: ShiftMovement;
}

class TicketAnalysis extends ViewState<AnalysisProps> {
  readonly possibleLoadedDrivingMinutes = computedTask(
    this,
    () => [this.props.ticket.materialSite, this.props.movement.jobSite],
    function* ([materialSite, jobSite]) {
      return yield* this.use(DistanceCalculator).getDrivingMinutes(materialSite, jobSite);
    },
  );

  @cached get track() {
    return trackOf(this.props.movement);
  }

  @cached get haul() {
    const { ticket, movement } = this.props;
    const sites = { jobSite: movement.jobSite, materialSite: ticket.materialSite };
    const stays = staysOf(this.track, sites, this.possibleLoadedDrivingMinutes.value);

    return haulOf(this.track, stays, ticket.transactionAt, startsAtJobSite(ticket));
  }
}

const Analysis = observer(function Analysis(props: AnalysisProps) {
  const { ticket, movement } = props;
  const { track, haul, possibleLoadedDrivingMinutes: expected } = useViewState(TicketAnalysis, props);
  const formatRange = useFormatRange();
  if (track.samples.length === 0) return <EmptyState {...NO_MOVEMENT} />;

  const span = (range: TimeRange | undefined) =>
    range
      ? formatRange(range.startAt, range.endAt, { timeZone: zoneOf(ticket) })
      : 'The truck was not seen there';

  const { isLoading } = expected;
  const { origin, destination, midTripWaitingFragments: stops, missingDrivingFragments: gaps } = haul;
  const milesAway = milesFromSiteAt(track, ticket.materialSite, ticket.transactionAt);

  return (
    <>
      <CardCells>
        <CardCell label="Loading" hint={span(origin)} isLoading={isLoading}>
          {formatHoursMinutes(origin?.durationMinutes)}
        </CardCell>
        <CardCell
          label="Loaded drive"
          hint={expected.value ? `${formatHoursMinutes(expected.value)} by car` : undefined}
          isLoading={isLoading}
        >
          {formatHoursMinutes(haul.actualTravelMinutes)}
        </CardCell>
        <CardCell label="Unloading" hint={span(destination)} isLoading={isLoading}>
          {formatHoursMinutes(destination?.durationMinutes)}
        </CardCell>
        <CardCell label="From the material site" hint="When the ticket was made">
          {milesAway === null ? null : `${formatNumber(milesAway, { precision: 1 })} mi`}
        </CardCell>
        {stops.length > 0 && (
          <CardCell
            label={`${countOf(stops.length, 'stop')} on the way`}
            tone="orange"
            hint={stops.map(span).join(', ')}
          >
            {formatHoursMinutes(sumBy(stops, minutesOf))}
          </CardCell>
        )}
        {gaps.length > 0 && (
          <CardCell label="Not recorded" tone="orange" hint={gaps.map(span).join(', ')}>
            {formatHoursMinutes(sumBy(gaps, minutesOf))}
          </CardCell>
        )}
      </CardCells>
      <MovementMap movement={movement} highlighted={haul.drivingFragment?.fragment} />
    </>
  );
});
