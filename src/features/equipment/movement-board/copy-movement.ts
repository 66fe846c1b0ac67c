import type { Flow } from '@core/tasks/run';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { Movement } from '@features/plan-crew/movements/equipment-movement-requirement-form';
import type { Day } from '@lib/dates/day';
import { addClockSeconds, clockSecondsBetween, instantAt, timeOf } from '@lib/dates/time-of-day';
import type { Maybe } from '@lib/values/presence';
import { zoneOf } from '@records/zones/zone-of';

/** Copies a move to another day, at the same times of day. A move that ended after midnight does so again. */
export function* copyMovement(movement: Movement, day: Day): Flow {
  const { originAtMin, destinationAtMax } = movement;
  const zone = zoneOf(movement);
  const onDay = (at: Maybe<Date>) => at && instantAt(day, timeOf(at, zone), zone);

  const start = onDay(originAtMin);
  const end = onDay(destinationAtMax);
  const isBackwards = !!originAtMin && !!destinationAtMax && !!start && !!end && end <= start;

  yield* trySave(
    movement.use(Store).create('equipment-movement-requirement', { brokerId: movement.brokerId }),
    {
      originAtMin: start,
      destinationAtMax: isBackwards
        ? addClockSeconds(start, clockSecondsBetween(originAtMin, destinationAtMax, zone), zone)
        : end,
      origin: movement.origin,
      destination: movement.destination,
      equipmentId: movement.equipmentId,
      inboundRequirement: movement.inboundRequirement,
      outboundRequirement: movement.outboundRequirement,
      customerExplicitId: movement.customerExplicitId,
    },
    { include: 'broker,equipment,origin,destination' },
  );
}
