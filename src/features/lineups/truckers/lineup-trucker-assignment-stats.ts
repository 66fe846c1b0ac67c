import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { Fetch } from '@data/persistence/fetch';
import { toNumber } from '@lib/numbers/parse-number';
import { isObject } from '@lib/values/objects';
import { isPresent, type Maybe } from '@lib/values/presence';

const META_KEY = 'trucker_assignment_statistics';

/** How many shifts each trucker has been given, on a lineup and on the days before it. */
export class LineupTruckerAssignmentStats extends Service {
  @tracked private accessor known: ReadonlyMap<string, unknown> = new Map();

  /** An empty answer is not kept, so the next call asks again. */
  fetchStatistics = task(
    this,
    { policy: 'enqueue' },
    function* (
      lineupId: Maybe<string>,
      { shouldReload = false }: { shouldReload?: boolean } = {},
    ): Flow<unknown> {
      if (!lineupId) return false;
      if (this.known.has(lineupId) && !shouldReload) return this.known.get(lineupId);

      const statistics = (yield* this.use(Fetch).meta('lineup', lineupId, META_KEY))?.[META_KEY];
      if (this.known.has(lineupId) || isPresent(statistics))
        this.known = new Map(this.known).set(lineupId, statistics);

      return statistics;
    },
  );

  /** A trucker's shifts on the lineup, and its median and most of a recent day. A view follows reloads. */
  countsOf(lineupId: string, truckerId: string): Record<'assigned' | 'median' | 'max', number> {
    const row = [this.known.get(lineupId)]
      .flat()
      .filter(isObject)
      .find((each) => toNumber(each.trucker_id) === Number(truckerId));

    return {
      assigned: toNumber(row?.assigned) ?? 0,
      median: toNumber(row?.median) ?? 0,
      max: toNumber(row?.max) ?? 0,
    };
  }
}
