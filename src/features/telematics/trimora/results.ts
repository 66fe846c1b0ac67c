import { formatDay } from '@lib/dates/format-in-zone';
import { sumBy } from '@lib/numbers/statistics';
import { isJsonObject } from '@lib/values/objects';

/** The count of a statistic in one week, month or year: "2024-W07", "2024-02" or "2024". */
export interface CountedPeriod {
  period: string;
  windows: number;
  workable: number;
}

/** Reads the server's counts. It leaves out entries that have another shape. */
export function countedPeriods(results: unknown): CountedPeriod[] {
  if (!Array.isArray(results)) return [];

  return results
    .filter(isJsonObject)
    .flatMap(({ period, window_count, workable_window_count }) =>
      typeof period === 'string' && period !== ''
        ? { period, windows: Number(window_count) || 0, workable: Number(workable_window_count) || 0 }
        : [],
    );
}

/**
 * Returns a period without its year, so that the same weeks or months of several years can be compared: "02" for any February.
 */
const seasonOf = (period: string) => period.replace(/^\d{4}-/, '');

function seasonName(season: string): string {
  if (season.startsWith('W')) return `Week ${Number(season.slice(1))}`;

  return season.length === 2 ? formatDay(`2000-${season}-01`, 'MMM') : season;
}

export interface SeasonRow {
  season: string;
  name: string;
  /** The number of workable days or nights in each statistic. Null if a statistic has none in this season. */
  workable: readonly (number | null)[];
}

/** Compares the same weeks or months in several statistics. Each gets a row. */
export function compareSeasons(statistics: readonly (readonly CountedPeriod[])[]): SeasonRow[] {
  const seasons = new Set(statistics.flat().map(({ period }) => seasonOf(period)));

  return [...seasons]
    .toSorted((a, b) => a.localeCompare(b))
    .map((season) => ({
      season,
      name: seasonName(season),
      workable: statistics.map((periods) => {
        const own = periods.filter(({ period }) => seasonOf(period) === season);
        return own.length > 0 ? sumBy(own, 'workable') : null;
      }),
    }));
}
