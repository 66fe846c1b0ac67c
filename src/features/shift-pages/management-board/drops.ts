import { BoardPart } from '@core/views/board-part';
import type { Drop } from '@ui/drag/drop';
import type { Board } from './board';
import type { Candidate } from './records/shift-candidates';
import type { FleetDriver, FleetTrailer } from './records/shift-management';

export type Cargo = { label: string } & (
  | { kind: 'driver'; driver: FleetDriver }
  | { kind: 'trailer'; trailer: FleetTrailer }
  | { kind: 'release'; releaseId: string }
  | { kind: 'shift'; shift: Candidate }
);

/** Whether a trailer suits a shift. If neither the lineup nor the plan names a trailer class, every trailer does. */
export const suits = (trailer: FleetTrailer, { trailerClassificationIds: ids }: Candidate): boolean =>
  ids.length === 0 || ids.includes(trailer.trailerClassificationId ?? '');

/** Whether the trailer was proposed for the shift. Without proposals, its class decides. */
function isEligible(trailer: FleetTrailer, shift: Candidate): boolean {
  const { trailerCandidates } = shift;

  return trailerCandidates.length > 0
    ? trailerCandidates.some(({ id }) => id === trailer.id)
    : suits(trailer, shift);
}

/**
 * Returns what the user can do by dropping something on a shift, a driver or a trailer. `name` is the target's name in the
 * labels.
 */
export class Drops extends BoardPart<Board> {
  onShift(shift: Candidate, name: string, cargo: Cargo): Drop[] {
    const { assignments } = this.board;
    const label = `Assign to ${name}`;

    switch (cargo.kind) {
      case 'shift':
        return [];
      case 'release':
        return [{ label, perform: () => assignments.attachReleaseTask.start(shift, cargo.releaseId) }];
      case 'trailer':
        return isEligible(cargo.trailer, shift)
          ? [
              {
                label,
                perform: () => assignments.saveTask.start(shift, assignments.trailer(cargo.trailer.id)),
              },
            ]
          : [{ label: `Wrong class of trailer for ${name}` }];
      case 'driver':
        return this.driverOnShift(shift, label, cargo.driver);
    }
  }

  onDriver(driver: FleetDriver, cargo: Cargo): Drop[] {
    if (cargo.kind !== 'shift') return [];

    const { assignments } = this.board;
    const perform = () => assignments.saveTask.start(cargo.shift, assignments.driver(driver.id));
    return [{ label: `Assign to ${driver.name ?? 'this driver'}`, perform }];
  }

  /** Assigns the trailer itself, never a draft. Any class is offered, because the server decides. */
  onTrailer(trailer: FleetTrailer, cargo: Cargo): Drop[] {
    if (cargo.kind !== 'shift') return [];

    const perform = () => this.board.assignments.saveTask.start(cargo.shift, { trailerId: trailer.id });
    return [{ label: `Assign to trailer ${trailer.number ?? ''}`, perform }];
  }

  /** Returns the trailer that the driver usually pulls, if it suits the shift and is not away. */
  usualTrailerFor(driver: FleetDriver, shift: Candidate): FleetTrailer | undefined {
    const { fleet } = this.board;

    return fleet
      .usualTrailers(driver)
      .find((trailer) => suits(trailer, shift) && !fleet.isAway('trailer', trailer.id, shift));
  }

  private driverOnShift(shift: Candidate, label: string, driver: FleetDriver): Drop[] {
    const { saveTask } = this.board.assignments;
    const values = () => this.board.assignments.driver(driver.id);
    const alone = { label, perform: () => saveTask.start(shift, values()) };

    const trailer = this.usualTrailerFor(driver, shift);
    if (!trailer) return [alone];

    // A trailer that comes with its driver is assigned itself, never as a draft.
    const perform = () => saveTask.start(shift, { ...values(), trailerId: trailer.id });
    return [
      alone,
      { label: `With trailer ${trailer.number ?? ''}`, perform, shortcut: { icon: 'trailer', key: 't' } },
    ];
  }
}
