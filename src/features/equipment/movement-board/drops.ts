import { BoardPart } from '@core/views/board-part';
import type { Trip } from '@features/equipment/dispatching/trip-plan';
import { isComplete } from '@features/equipment/trips/trip-stage';
import type { Day } from '@lib/dates/day';
import type { Drop } from '@ui/drag/drop';
import type { Cargo, MovementBoard } from './board';
import type { DriverEntry } from './drivers/driver-entry';

/** Says what a drop would do in each kind of place. The menus offer the same actions. */
export class BoardDrops extends BoardPart<MovementBoard> {
  onTrip(cargo: Cargo, trip: Trip): Drop[] {
    if (cargo.kind === 'trip') return [];

    return [{ label: 'Add to this trip', perform: () => this.board.addToTrip(cargo.movement, trip) }];
  }

  onDay(cargo: Cargo, day: Day): Drop[] {
    if (cargo.kind === 'trip' || cargo.movement.originOn !== day) return [];

    return [{ label: 'Start a new trip', perform: () => this.board.addToTrip(cargo.movement) }];
  }

  onDriver(cargo: Cargo, entry: DriverEntry): Drop[] {
    const { isDraftAssigning: isDraft } = this.board;
    const name = entry.driver.name ?? 'this driver';
    // The device keeps this setting for good. A driver who is only proposed does not see the trip.
    const outcome = isDraft ? ', as a draft' : '';

    if (cargo.kind === 'move') {
      const assignment = { ...entry.assignment, isDraft };
      const perform = () => this.board.addToTrip(cargo.movement, undefined, assignment);

      return [{ label: `New trip for ${name}${outcome}`, perform }];
    }

    const { trip } = cargo;
    if (isComplete(trip)) return [{ label: 'This trip is complete' }];
    if (!trip.shift) return [{ label: 'Dispatch this trip first' }];
    if (this.board.entryFor(trip)?.key === entry.key) return [{ label: `Stays with ${name}` }];

    return [{ label: `Give to ${name}${outcome}`, perform: () => this.board.giveTo(trip, entry) }];
  }

  onSelection(cargo: Cargo): Drop[] {
    if (cargo.kind === 'move' || isComplete(cargo.trip) || this.board.isSelected(cargo.trip)) return [];

    return [{ label: 'Select this trip', perform: () => this.board.toggleSelected(cargo.trip) }];
  }
}
