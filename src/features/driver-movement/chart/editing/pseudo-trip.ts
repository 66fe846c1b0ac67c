import { ServerError } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import type { TimeRange } from '@features/driver-movement/tracks/track';
import { isBefore } from '@lib/dates/compare-dates';
import { buildNewTime, isValidTime } from '@lib/dates/time-of-day';
import { onItsDay } from '@lib/dates/time-ranges';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { type AfterSave, waitFor } from '../chart-props';
import { MovedTimes } from './moved-times';

export type TripEnd = 'originAt' | 'destinationAt';

const OPPOSITE = { originAt: 'destinationAt', destinationAt: 'originAt' } as const;

interface TripsOfDay {
  /** In order of time. */
  readonly trips: readonly PseudoTrip[];
  readonly timeZoneId: Zone;
  readonly afterSave: AfterSave;
}

/** A trip on the chart. If one of its ends is moved, the neighbouring trip moves with it, so that the day has no gaps. */
export class PseudoTrip extends MovedTimes<RecordOf<'trip'>, TripEnd> {
  constructor(
    trip: RecordOf<'trip'>,
    private readonly day: TripsOfDay,
  ) {
    super(trip);
  }

  /** Undefined while the start or the end is missing. */
  get range(): TimeRange | undefined {
    const [startAt, endAt] = [this.timeOf('originAt'), this.timeOf('destinationAt')];
    return startAt && endAt ? { startAt, endAt } : undefined;
  }

  /** Compares the saved times. Otherwise a drag could lock the very end that is being dragged. */
  get hasOverlaps(): boolean {
    const { originAt: start, destinationAt: end } = this.record;
    const isInside = (at: typeof start) => isBefore(start, at) && isBefore(at, end);

    return this.day.trips.some(
      ({ record: other }) =>
        other !== this.record &&
        (isInside(other.originAt) ||
          isInside(other.destinationAt) ||
          (isBefore(other.originAt, start) && isBefore(end, other.destinationAt))),
    );
  }

  /** After a move, neither this trip nor a neighbour that moved with it may end before it starts. */
  get isValid(): boolean {
    return [this, ...this.movedNeighbours].every(({ range }) => !range || range.startAt < range.endAt);
  }

  /**
   * Whether the user may change an end. At a material site it has the ticket's time, and an empty trip follows the loaded trips
   * around it.
   */
  canEdit(end: TripEnd): boolean {
    const { originType, destinationType, isUnloaded } = this.record;
    const type = end === 'originAt' ? originType : destinationType;
    if (this.hasOverlaps) return false;
    if (type === 'parking-site') return true;

    return (
      type === 'job-site' && !isUnloaded && (end === 'destinationAt' || destinationType !== 'parking-site')
    );
  }

  override move(end: TripEnd, at: Date): void {
    super.move(end, at);
    this.neighbourAt(end)?.follow(OPPOSITE[end], at);
  }

  /** "HH:mm", near the saved time. */
  typeTime(end: TripEnd, text: string): void {
    const near = this.record[end] ?? this.record[OPPOSITE[end]];
    if (!near || !isValidTime(text)) return;

    const { timeZoneId } = this.day;
    const [hour, minute] = text.split(':').map(Number);
    this.move(end, onItsDay(buildNewTime(near, timeZoneId, { hour, minute }), { near }, timeZoneId));
  }

  /** With the neighbours that it took along. */
  override reset(): void {
    for (const neighbour of this.movedNeighbours) neighbour.moved = null;
    super.reset();
  }

  protected savedTimeOf(end: TripEnd) {
    return this.record[end];
  }

  protected *save(times: Partial<Record<TripEnd, Date>>): Flow {
    if (!this.isValid) return;

    const saved: { trip: RecordOf<'trip'>; before: Partial<Record<TripEnd, Maybe<Date>>> }[] = [];
    const changes = [{ record: this.record, moved: times }, ...this.movedNeighbours];

    for (const { record: trip, moved } of changes) {
      if (!moved) continue;
      const { originAt, destinationAt } = trip;
      const before = { ...(moved.originAt && { originAt }), ...(moved.destinationAt && { destinationAt }) };

      try {
        yield* saveValues(trip, moved);
      } catch (failure) {
        if (!(failure instanceof ServerError)) throw failure;

        // A refused trip jumps back to its saved time. The trips that moved with it must go back too, or they would overlap it.
        for (const done of saved) yield* trySave(done.trip, done.before);
        return;
      }
      saved.push({ trip, before });
    }

    yield* waitFor(this.day.afterSave);
  }

  private follow(end: TripEnd, at: Date): void {
    super.move(end, at);
  }

  /** A truck may stand at its parking site for any time, so the trip to that site has no neighbour. */
  private neighbourAt(end: TripEnd): PseudoTrip | undefined {
    const { trips } = this.day;
    if (end === 'destinationAt') return trips[trips.indexOf(this) + 1];

    return this.record.originType === 'parking-site' ? undefined : trips[trips.indexOf(this) - 1];
  }

  private get movedNeighbours(): PseudoTrip[] {
    const ends = (['originAt', 'destinationAt'] as const).filter((end) => this.moved?.[end]);

    return ends.flatMap((end) => this.neighbourAt(end) ?? []);
  }
}
