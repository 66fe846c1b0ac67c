import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { BoardPart } from '@core/views/board-part';
import { orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import type { Trip } from '@features/equipment/dispatching/trip-plan';
import { isComplete } from '@features/equipment/trips/trip-stage';
import type { PlanNeed } from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { type Absence, awayTexts } from '@features/shifts/assigning/engagements';
import { addHours } from '@lib/dates/instant';
import { unableOf } from '@lib/hauling/who-can-work';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import type { MovementBoard } from './board';

/**
 * Says which drivers, trucks and machines of the board will not come: a driver has called in sick, or a machine is in the workshop. It
 * loads apart from the trips, so if the server refuses it, the board only lacks these texts.
 */
export class BoardAbsences extends BoardPart<MovementBoard> {
  readonly loading = computedTask(
    this,
    () => this.scope,
    () => orIfRefused(this.load(), []),
  );

  /** One query is enough for all companies whose people, trucks and machines are on the board. */
  private get scope() {
    const { brokerId, lists } = this.board;
    if (lists.isLoading) return undefined;

    const shifts = compact(lists.allTrips.map(({ shift }) => shift));
    const ids = (all: readonly Maybe<string>[]) => uniq(compact(all)).toSorted();
    const customerIds = ids((lists.plansTask.value ?? []).map(({ customerId }) => customerId));
    const truckerIds = ids(shifts.map(({ truckerId }) => truckerId));

    return {
      window: lists.window,
      organizations: [
        `Broker|${brokerId}`,
        ...customerIds.map((id) => `Customer|${id}`),
        ...truckerIds.map((id) => `Trucker|${id}`),
      ],
    };
  }

  private *load(): Flow<Absence[]> {
    const { scope } = this;
    if (!scope) return [];

    return yield* this.use(QueryAll).perform('resource-unavailability', {
      filter: {
        organization: scope.organizations.join(','),
        'start-at-max': scope.window.end,
        'end-at-min': scope.window.start,
      },
      include: 'resource',
    });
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

    return [
      ...unableOf({ Trucker: trucker, Driver: driver, Trailer: trailer, Tractor: tractor }),
      ...awayTexts(
        {
          Driver: ['user', driver?.id],
          Trailer: ['trailer', trailer?.id],
          Tractor: ['tractor', tractor?.id],
        },
        { startAt, endAt },
        this.loading.value,
      ),
    ];
  }

  /** Returns why a machine cannot work on the plan that needs it: "Paver 2 | PV-102 away: New track". */
  textOfMachine({
    resource: machine,
    startAtEffective: startAt,
    endAtEffective,
  }: PlanNeed): string | undefined {
    const endAt = endAtEffective ?? startAt;
    if (!machine || !startAt || !endAt || endAt < this.use(Clock).now()) return undefined;

    const name = formatEquipmentLabel(machine);
    const [text] = [
      ...unableOf({ [name]: machine }),
      ...awayTexts({ [name]: ['equipment', machine.id] }, { startAt, endAt }, this.loading.value),
    ];
    return text;
  }
}
