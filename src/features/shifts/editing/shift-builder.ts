import { tracked } from '@core/reactive/tracked';
import { validates } from '@core/validation/validates';
import { validations } from '@core/validation/validations';
import { addMinutes } from '@lib/dates/instant';

/** Turns one start into the starts of several shifts, so that the trucks do not all queue at the plant at once. */
export class ShiftBuilder {
  @tracked accessor shiftCount: number | null;
  @tracked accessor groupSize: number | null = 1;
  @tracked accessor staggerMinutes: number | null = 0;

  readonly validations = validations(this, () => ({
    shiftCount: validates.number({ integer: true, gte: this.fewestShifts, lte: 99 }),
    groupSize: validates.number({ integer: true, gte: 1, lte: 99 }),
    staggerMinutes: validates.number({ integer: true, gte: 0, lte: 120 }),
  }));

  private readonly fewestShifts: number;

  /** The user starts with the fewest shifts allowed. */
  constructor({ fewestShifts = 1 } = {}) {
    this.fewestShifts = fewestShifts;
    this.shiftCount = fewestShifts;
  }

  /** Empty while one of the numbers is out of bounds. */
  buildStartAts(start: Date): Date[] {
    if (this.validations.isInvalid) return [];

    return Array.from({ length: this.shiftCount ?? 0 }, (_, index) =>
      addMinutes(start, Math.floor(index / (this.groupSize ?? 1)) * (this.staggerMinutes ?? 0)),
    );
  }
}
