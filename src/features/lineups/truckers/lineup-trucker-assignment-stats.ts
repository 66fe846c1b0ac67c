import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { Fetch } from '@data/persistence/fetch';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { isObject } from '@lib/values/objects';
import { isPresent, type Maybe } from '@lib/values/presence';

const META_KEY = 'trucker_assignment_statistics';

/** How many shifts each trucker has been given, on a lineup and on the days before it. */
export class LineupTruckerAssignmentStats extends Service {
  @tracked private accessor statisticsByLineupId: ReadonlyMap<string, unknown> = new Map();

  /** Loads the counts of a lineup. An empty response is not kept, so the next call loads them again. */
  fetchStatistics = task(
    this,
    { policy: 'enqueue' },
    function* (
      lineupId: Maybe<string>,
      { shouldReload = false }: { shouldReload?: boolean } = {},
    ): Flow<unknown> {
      if (!lineupId) return false;
      if (this.statisticsByLineupId.has(lineupId) && !shouldReload)
        return this.statisticsByLineupId.get(lineupId);

      const statistics = yield* this.use(Fetch).meta('lineup', lineupId, META_KEY);
      if (this.statisticsByLineupId.has(lineupId) || isPresent(statistics))
        this.statisticsByLineupId = new Map(this.statisticsByLineupId).set(lineupId, statistics);

      return statistics;
    },
  );

  /** Returns a trucker's shifts on these lineups, with the median and the maximum of its recent days. */
  countsOf(lineupIds: readonly string[], truckerId: string): Record<'assigned' | 'median' | 'max', number> {
    const rows = lineupIds
      .flatMap((id) => this.statisticsByLineupId.get(id))
      .filter(isObject)
      .filter((row) => toNumber(row.trucker_id) === Number(truckerId));

    return {
      assigned: sumBy(rows, (row) => toNumber(row.assigned)),
      median: toNumber(rows[0]?.median) ?? 0,
      max: toNumber(rows[0]?.max) ?? 0,
    };
  }
}
