import { formatDay } from '@lib/dates/format-in-zone';
import { sumBy } from '@lib/numbers/statistics';
import { isJsonObject } from '@lib/values/objects';

/** The count of a statistic in one week, month or year: "2024-W07", "2024-02" or "2024". */
export interface CountedPeriod {
  period: string;
  windows: number;
  workable: number;
}

/** Reads the server's counts. Entries in any other shape are left out. */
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

/** Weeks and months are compared with the same ones of other years: "02" for any February. */
const seasonOf = (period: string) => period.replace(/^\d{4}-/, '');

function seasonName(season: string): string {
  if (season.startsWith('W')) return `Week ${Number(season.slice(1))}`;

  return season.length === 2 ? formatDay(`2000-${season}-01`, 'MMM') : season;
}

export interface SeasonRow {
  season: string;
  name: string;
  /** The workable windows of each statistic; null where it has none to judge. */
  workable: readonly (number | null)[];
}

/** Several statistics side by side, season by season. */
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
