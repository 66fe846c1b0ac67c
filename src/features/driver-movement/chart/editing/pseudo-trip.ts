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
  /** The day's trips, sorted by time. */
  readonly trips: readonly PseudoTrip[];
  readonly timeZoneId: Zone;
  readonly afterSave: AfterSave;
}

/**
 * A trip that the user can move on the chart. If its start or end moves, the neighbouring trip moves too, so that no gap appears.
 */
export class PseudoTrip extends MovedTimes<RecordOf<'trip'>, TripEnd> {
  constructor(
    trip: RecordOf<'trip'>,
    private readonly day: TripsOfDay,
  ) {
    super(trip);
  }

  /** The trip's time range. Undefined if its start or end is missing. */
  get range(): TimeRange | undefined {
    const [startAt, endAt] = [this.timeOf('originAt'), this.timeOf('destinationAt')];
    return startAt && endAt ? { startAt, endAt } : undefined;
  }

  /**
   * Whether another trip overlaps this one. It compares the saved times, because otherwise a drag could lock the end that the
   * user is dragging.
   */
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

  /** Whether this trip and the neighbours that moved with it all end after they start. */
  get isValid(): boolean {
    return [this, ...this.movedNeighbours].every(({ range }) => !range || range.startAt < range.endAt);
  }

  /**
   * Whether the user may move the start or the end. At a material site, the ticket decides the time. The times of an empty trip
   * follow the loaded trips beside it.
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

  /** Moves the start or the end to a typed time ("HH:mm"), on the day that is nearest to the saved time. */
  typeTime(end: TripEnd, text: string): void {
    const near = this.record[end] ?? this.record[OPPOSITE[end]];
    if (!near || !isValidTime(text)) return;

    const { timeZoneId } = this.day;
    const [hour, minute] = text.split(':').map(Number);
    this.move(end, onItsDay(buildNewTime(near, timeZoneId, { hour, minute }), { near }, timeZoneId));
  }

  /** Undoes the move of this trip, and of the neighbours that moved with it. */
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

        // The refused trip returns to its saved time. The neighbours that were saved must return too, or they would overlap it.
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

  /**
   * Returns the trip before or after this one, which must move too. A truck may stay parked for any time, so a trip from the
   * parking site has none before it.
   */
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
