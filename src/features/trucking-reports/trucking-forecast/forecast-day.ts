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

/** The one without an id stands for the shifts that ask for no particular trailer. */
interface Classification {
  id: string | null;
  name: string;
}

const [DAY, NIGHT] = TIMES;

/** How many trucks the plans ask for on one date, by day, by night and for each kind of trailer. */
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
