import { useService } from '@core/services/use-service';
import { type Loadable, mapLoadable } from '@core/tasks/loadable';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { loadPlanIncidents } from '@features/plans/broadcasts/load-plan-incidents';
import type { PlanProps } from '@features/plans/frame/plan';
import { CardViewSwitch } from '@ui/cards/card-view-switch';
import { FailedPart } from '@ui/states/failed-part';
import { LoadedItems } from '@ui/states/loaded-items';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { type Hauling, haulingOf, loadHauling, ticketsOf } from './load-hauling';
import { TicketsTable } from './tickets-table';
import { TONS } from './tons-column';
import { TrucksTable } from './trucks-table';

const VIEWS = [
  { value: 'trucks', label: 'By truck' },
  { value: 'materials', label: 'By material' },
  { value: 'tickets', label: 'All tickets' },
];

const NO_TICKETS = { title: 'No tickets yet', isCompact: true };

interface PlanTicketsProps extends PlanProps {
  view: string;
  onSelectView: (view: string) => void;
}

/** The plan's tickets, and its trucks with their tons. */
export const PlanTickets = observer(function PlanTickets({ plan, view, onSelectView }: PlanTicketsProps) {
  const shifts = useComputedTask(plan, loadHauling);
  useRefreshWhileShown(shifts);

  return (
    <>
      <CardViewSwitch aria-label="Tickets shown" options={VIEWS} selected={view} onSelect={onSelectView} />

      {view === 'materials' ? (
        <TonsByMaterial plan={plan} />
      ) : view === 'tickets' ? (
        <LoadedItems from={mapLoadable(shifts, (all) => ticketsOf(plan, all))} empty={NO_TICKETS}>
          {(tickets) => <TicketsTable plan={plan} tickets={tickets} />}
        </LoadedItems>
      ) : (
        <TicketsByTruck plan={plan} shifts={shifts} />
      )}
    </>
  );
});

/** Lists the trucks with their tickets and incidents. Only this view needs the incidents, so it loads them itself. */
const TicketsByTruck = observer(function TicketsByTruck({
  plan,
  shifts,
}: PlanProps & { shifts: Loadable<readonly Hauling['shift'][]> }) {
  const queryAll = useService(QueryAll);
  const incidents = useComputedTask(plan.id, (id) => loadPlanIncidents(queryAll, id));
  useRefreshWhileShown(incidents);

  return (
    <>
      <FailedPart
        heading="Incidents could not be loaded"
        from={incidents}
        beside={shifts}
        className="m-gutter"
      />
      <LoadedItems from={mapLoadable(shifts, (all) => haulingOf(all, incidents.value))} empty={NO_TICKETS}>
        {(trucks) => <TrucksTable plan={plan} trucks={trucks} />}
      </LoadedItems>
    </>
  );
});

/** Shows the tons of each material, which the server adds up. They load again if the plan's tons have changed. */
const TonsByMaterial = observer(function TonsByMaterial({ plan }: PlanProps) {
  const store = useService(Store);

  const entries = useComputedTask([plan.id, plan.tons], function* ([jobProductionPlanId]) {
    const summary = yield* saveValues(store.create('job-production-plan-material-transaction-summary'), {
      jobProductionPlanId,
    });

    return summary.tonsByMaterialType;
  });

  return (
    <LoadedItems from={entries} empty={NO_TICKETS}>
      {(rows) => (
        <DataTable
          aria-label="Tons by material"
          rows={rows}
          columns={[
            {
              header: 'Material',
              className: 'min-w-32 whitespace-normal',
              value: (row) => row.material_type_name,
            },
            { ...TONS, value: (row) => Number(row.tons) },
          ]}
        />
      )}
    </LoadedItems>
  );
});
