import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { Fetch } from '@data/persistence/fetch';
import { type Day, endOfDay, startOfDay } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

interface Question {
  releaseId: string;
  purchaseOrderId: Maybe<string>;
  startAtMin?: Maybe<Day>;
  startAtMax?: Maybe<Day>;
  customerId?: Maybe<string>;
}

interface Result extends Question {
  /** The ids of job schedule shifts. */
  ids: readonly string[];
  askedAt: Date;
}

const SCOPE = ['startAtMin', 'startAtMax', 'customerId'] as const;

/** How long a result is used. Trucks may be added to the plans while the user hands out releases. */
const FRESH_FOR_MS = 10_000;

/**
 * Finds the shifts to which a release can be given. All releases of an order match the same shifts, so they share a result for
 * some seconds.
 */
export class ShiftsMatchingRelease extends Service {
  /** The latest result for each purchase order. */
  @tracked accessor releases: readonly Result[] = [];

  readonly fetchJobScheduleShiftsMatchingRelease = task(
    this,
    { policy: 'enqueue' },
    function* (question: Question): Flow<readonly string[]> {
      const { releaseId, purchaseOrderId, startAtMin, startAtMax, customerId } = question;
      if (!purchaseOrderId) return [];

      const askedAt = this.use(Clock).now();
      const known = this.releases.find((result) => result.purchaseOrderId === purchaseOrderId);
      const isFresh = known && askedAt.getTime() - known.askedAt.getTime() < FRESH_FOR_MS;
      if (isFresh && SCOPE.every((key) => (known[key] ?? null) === (question[key] ?? null))) return known.ids;

      const zone = this.use(NavHierarchy).timeZoneId;
      const ids = yield* this.use(Fetch).idsForFilter('job-schedule-shift', {
        'matches-material-purchase-order-release': releaseId,
        ...(customerId && { customer: customerId }),
        ...(startAtMin && { 'start-at-min': startOfDay(startAtMin, zone).toISOString() }),
        ...(startAtMax && { 'start-at-max': endOfDay(startAtMax, zone).toISOString() }),
      });

      this.releases = [...this.releases.filter((result) => result !== known), { ...question, ids, askedAt }];
      return ids;
    },
  );
}
