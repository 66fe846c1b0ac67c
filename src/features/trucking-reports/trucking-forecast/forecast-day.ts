import type { Day } from '@lib/dates/day';
import { TIMES } from '@lib/dates/day-parts';
import { type Instant, inZone } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

interface Shift {
  startDate: Maybe<Day>;
  startAt: Maybe<Instant>;
  timeZoneId: Maybe<Zone>;
  trailerClassificationId: string | null;
}

/** A kind of trailer. The one without an id is for shifts that accept any trailer. */
interface Classification {
  id: string | null;
  name: string;
}

const [DAY, NIGHT] = TIMES;

/** Counts the trucks that the plans need on a date: by day, by night, and of each kind of trailer. */
export function forecastDay(
  date: Day,
  shifts: readonly Shift[],
  trailerClassifications: readonly Classification[],
) {
  const ofDate = shifts.filter((shift) => shift.startDate === date);

  return {
    date,
    ...countsOf(ofDate),
    counts: trailerClassifications.map((trailerClassification) => ({
      trailerClassification,
      ...countsOf(
        ofDate.filter((shift) => (shift.trailerClassificationId ?? null) === trailerClassification.id),
      ),
    })),
  };
}

export type ForecastDay = ReturnType<typeof forecastDay>;

function countsOf(shifts: readonly Shift[]) {
  const hours = shifts.flatMap(({ startAt, timeZoneId }) =>
    startAt ? [inZone(startAt, timeZoneId || 'utc').hour] : [],
  );

  return {
    day: hours.filter((hour) => hour >= DAY.startHour && hour <= DAY.endHour).length,
    night: hours.filter((hour) => hour >= NIGHT.startHour || hour <= NIGHT.endHour).length,
    total: shifts.length,
  };
}
