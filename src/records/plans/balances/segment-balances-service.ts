import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import type { SegmentBalance } from '@records/plans/segments/segment-balance';

type Segment = RecordOf<'job-production-plan-segment'>;

export interface TruckCountBalances {
  truckCount: number;
  segmentBalances: SegmentBalance<Segment>[];
  planBalance: { crewBalance: number; truckerBalance: number; imbalanceCost: number };
}

/**
 * Calculates what it costs a plan if trucks wait for the crew, or the crew for trucks. The result depends on the number of
 * trucks.
 */
export class SegmentBalancesService extends Service {
  readonly balancesOnSegmentsTask = task(
    this,
    { policy: 'enqueue' },
    function* (
      plan: Maybe<RecordOf<'job-production-plan'>>,
      truckCount: number,
      /** Pass this to calculate with other values than the segment's own. */
      balanceOf: (segment: Segment, trucks: number) => SegmentBalance<Segment> = (segment, trucks) =>
        segment.buildBalances(trucks),
    ): Flow<TruckCountBalances | undefined> {
      if (!plan) return undefined;
      yield* plan.load('jobProductionPlanSegments');

      const productionTruckCount = truckCount - (plan.plannedNonProductionTruckCount ?? 0);
      const segmentBalances = plan.jobProductionPlanSegmentsSorted.map((segment) =>
        balanceOf(segment, productionTruckCount),
      );
      const crewBalance = sumBy(segmentBalances, 'crewBalance');
      const truckerBalance = sumBy(segmentBalances, 'truckerBalance');

      return {
        truckCount,
        segmentBalances,
        planBalance: { crewBalance, truckerBalance, imbalanceCost: crewBalance + truckerBalance },
      };
    },
  );
}
