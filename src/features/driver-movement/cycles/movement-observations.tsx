import { useService } from '@core/services/use-service';
import { all } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { PageRefresh } from '@data/polling/page-refresh';
import type { Zone } from '@lib/dates/zone';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { constructCyclesFromMovementFragments } from './construct-cycles';
import { loadReportPlans } from './load-report-plans';
import { DriversTable, SiteWaitsTable } from './observation-tables';

const NO_CYCLES = { title: 'No loads have been tracked yet', isCompact: true };

interface MovementObservationsProps {
  planIds: readonly string[];
  timeZoneId: Zone;
}

/** Shows how the trucks of some plans moved: the waiting times at each site, and each driver's cycles. */
export const MovementObservations = observer(function MovementObservations(props: MovementObservationsProps) {
  const queryAll = useService(QueryAll);

  // The tables count the tickets, which the user can change elsewhere on the page.
  const key = [props.planIds.join(','), useService(PageRefresh).count] as const;
  const loading = useComputedTask(key, function* ([ids]) {
    if (!ids) return [];

    const [observations, plans] = yield* all([
      queryAll.perform('driver-movement-observation', {
        filter: { 'is-current': true, plan: ids },
        include: 'plan',
      }),
      loadReportPlans(queryAll, { id: ids }, { withObservations: false }),
    ]);

    return observations.flatMap((observation) => {
      const plan = plans.find(({ id }) => id === observation.planId);
      return plan ? constructCyclesFromMovementFragments(plan, plan.materialTransactions, observation) : [];
    });
  });

  return (
    <LoadedItems from={loading} empty={NO_CYCLES}>
      {(cycles) => (
        <div className="divide-y">
          <SiteWaitsTable cycles={cycles} />
          <DriversTable cycles={cycles} timeZoneId={props.timeZoneId} />
        </div>
      )}
    </LoadedItems>
  );
});
