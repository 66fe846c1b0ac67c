import type { Calendar } from '@demo/database/calendar';
import type { Row } from '@demo/database/row';
import type { Random } from '@demo/engine/random';
import { daysApart } from '@lib/dates/day';
import { range } from '@lib/lists/range';
import { sumBy } from '@lib/numbers/statistics';

/** A trucker with the number of its trucks that are at one job. */
export interface Crew {
  trucker: Row;
  truckCount: number;
}

/** The seeds have the work of these last days. */
const SEEDED_DAYS = 7;
const WORKDAYS = 5;

const SHIFTS_PER_DRIVER = 1.5;
/** The share of the summer's work that each month has. */
const SEASONS = [0.3, 0.3, 0.5, 0.75, 0.95, 1, 1, 1, 1, 0.9, 0.7, 0.4];
/** The share of a week's work that rain and frost leave. */
const WEATHERS = [1, 1, 1, 0.95, 0.9, 0.8, 0.65];
const GROWTH_PER_WEEK = 0.005;
/** The seeded days are busy at any time of the year, and this number of weeks leads up to them. */
const WEEKS_TO_SEEDED = 5;

/** Returns the crews of a past week, with the day on which each worked. A trucker has one job a day. */
export function crewsOfWeek(
  monday: string,
  drivers: ReadonlyMap<Row, readonly Row[]>,
  { calendar, random }: { calendar: Calendar; random: Random },
): (Crew & { day: string })[] {
  const days = range(0, WORKDAYS - 1)
    .map((offset) => calendar.day(offset, monday))
    .filter((day) => day < calendar.day(-SEEDED_DAYS));
  const turns = [...drivers.keys()].flatMap((trucker) => days.map((day) => ({ trucker, day })));

  const weeksAgo = daysApart(monday, calendar.today) / 7;
  const season = SEASONS[Number(monday.slice(5, 7)) - 1] ?? 1;
  const pace =
    Math.max(season, 1 - weeksAgo / WEEKS_TO_SEEDED) *
    random.pick(WEATHERS) *
    (1 - GROWTH_PER_WEEK * weeksAgo);
  const driverCount = sumBy([...drivers.values()], 'length');
  let shiftsLeft = Math.round(driverCount * SHIFTS_PER_DRIVER * pace * (days.length / WORKDAYS));

  return random.sample(turns, turns.length).flatMap((turn) => {
    const truckCount = Math.min(random.integer(3, 8), drivers.get(turn.trucker)?.length ?? 0, shiftsLeft);
    shiftsLeft -= truckCount;

    return truckCount > 0 ? { ...turn, truckCount } : [];
  });
}
