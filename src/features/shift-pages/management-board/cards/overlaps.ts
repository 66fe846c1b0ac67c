import { uniqBy } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';

interface ShiftWithTruck {
  sellerOperationsContactId: Maybe<string>;
  sellerOperationsContact: Maybe<{ name: Maybe<string> }>;
  tractorId: Maybe<string>;
  trailerId: Maybe<string>;
  trailer: Maybe<{ tractorId: Maybe<string> }>;
}

/** Returns the day's other shifts with the same driver, and the other drivers with the same trailer or tractor. */
export function overlapsOf<Shift extends ShiftWithTruck>(shift: Shift, shiftsForDay: readonly Shift[]) {
  const driverId = shift.sellerOperationsContactId;
  const others = driverId
    ? shiftsForDay.filter((each) => each !== shift && each.sellerOperationsContactId)
    : [];

  const sharesEquipment = ({ trailer, trailerId }: Shift) =>
    (!!trailer?.tractorId && trailer.tractorId === shift.tractorId) ||
    (!!trailerId && trailerId === shift.trailerId);
  const equipmentOverlap = others.filter(
    (other) => other.sellerOperationsContactId !== driverId && sharesEquipment(other),
  );

  return {
    sameDriver: others.filter((other) => other.sellerOperationsContactId === driverId),
    overlappingDriverNames: compact(
      uniqBy(equipmentOverlap, (other) => other.sellerOperationsContactId).map(
        (other) => other.sellerOperationsContact?.name || null,
      ),
    ),
  };
}
