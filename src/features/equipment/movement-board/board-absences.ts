import { computedTask } from '@core/tasks/computed-task';
import { BoardPart } from '@core/views/board-part';
import { orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import type { Trip } from '@features/equipment/dispatching/trip-plan';
import { isComplete } from '@features/equipment/trips/trip-stage';
import type { PlanNeed } from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { missingFrom } from '@features/shifts/assigning/engagements';
import { addHours } from '@lib/dates/instant';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import { zoneOf } from '@records/zones/zone-of';
import type { MovementBoard } from './board';

/**
 * Says which drivers, trucks and machines of the board will not come: a driver has called in sick, or a machine is in the workshop. It
 * loads apart from the trips, so if the server refuses it, the board only lacks these texts.
 */
export class BoardAbsences extends BoardPart<MovementBoard> {
  readonly loading = computedTask(
    this,
    () => ({ organization: this.organizations, ...this.board.lists.window }),
    ({ organization, start, end }) => {
      const load = this.use(QueryAll).perform('resource-unavailability', {
        filter: { 'start-at-max': end, 'end-at-min': start },
        ids: { organization },
        include: 'resource',
      });
      return orIfRefused(load, []);
    },
  );

  /** Lists all companies whose people, trucks and machines are on the board, so one query is enough. */
  private get organizations(): string[] {
    const { brokerId, lists } = this.board;
    if (lists.isLoading) return [];

    const customers = (lists.plansTask.value ?? []).map(({ customerId: id }) => id && `Customer|${id}`);
    const truckers = lists.allTrips.map(({ shift }) => shift?.truckerId && `Trucker|${shift.truckerId}`);

    return uniq(compact([`Broker|${brokerId}`, ...customers, ...truckers])).toSorted();
  }

  /** Returns why somebody else must drive a trip, or with another truck: "Driver away: Flu". */
  textsOfTrip(trip: Trip): string[] {
    const { shift, trucker } = trip;
    if (!shift?.startAt || isComplete(trip)) return [];

    const { startAt, tractor } = shift;
    const endAt = shift.endAt ?? addHours(startAt, USUAL_SHIFT_HOURS);
    if (endAt < this.use(Clock).now()) return [];

    const driver = trip.driver ?? trip.draftDriver;
    const trailer = trip.trailer ?? trip.draftTrailer;

    return missingFrom(
      { startAt, endAt },
      zoneOf(shift),
      { Trucker: trucker, Driver: driver, Trailer: trailer, Tractor: tractor },
      this.loading.value,
    );
  }

  /** Returns why a machine cannot work on the plan that needs it: "Paver 2 | PV-102 away: New track". */
  textOfMachine(need: PlanNeed): string | undefined {
    const { resource: machine, startAtEffective: startAt, endAtEffective } = need;
    const endAt = endAtEffective ?? startAt;
    if (!machine || !startAt || !endAt || endAt < this.use(Clock).now()) return undefined;

    return missingFrom(
      { startAt, endAt },
      zoneOf(need),
      { [formatEquipmentLabel(machine)]: machine },
      this.loading.value,
    )[0];
  }
}
