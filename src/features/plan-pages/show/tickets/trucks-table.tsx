import { useService } from '@core/services/use-service';
import { PageRefresh } from '@data/polling/page-refresh';
import { IncidentRow } from '@features/plans/broadcasts/incident-row';
import type { PlanProps } from '@features/plans/frame/plan';
import { ShiftTickets } from '@features/tickets/shift-tickets/shift-tickets';
import { countedLoads } from '@lib/hauling/tickets';
import { medianWithoutZeros, sumBy, withoutOutliers } from '@lib/numbers/statistics';
import { compact } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import { List } from '@ui/lists/list';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { Hauling } from './load-hauling';
import { TONS } from './tons-column';

const loadsOf = ({ shift }: Hauling) => countedLoads(shift.materialTransactions);
const cyclesOf = (truck: Hauling) => compact(loadsOf(truck).map((ticket) => ticket.cycleMinutes));

/** Lists trucks. Each row unfolds to the truck's incidents and tickets. */
export const TrucksTable = observer(function TrucksTable({
  plan,
  trucks,
}: PlanProps & { trucks: readonly Hauling[] }) {
  const { isMemberOfBranch } = useService(SessionUser);
  const pageRefresh = useService(PageRefresh);
  const hasIncidents = trucks.some(({ incidents }) => incidents.length > 0);

  return (
    <DataTable
      aria-label="Tickets by truck"
      rows={trucks}
      details={{
        labelOf: ({ shift }) => shift.driver?.name ?? 'the truck',
        render: ({ shift, incidents }) => (
          <>
            {incidents.length > 0 && (
              <List aria-label="Incidents" isInset>
                {incidents.map((incident) => (
                  <IncidentRow key={incident.id} incident={incident} />
                ))}
              </List>
            )}
            <ShiftTickets
              shift={shift}
              brokerId={plan.brokerId}
              canEdit={isMemberOfBranch}
              afterChange={() => pageRefresh.trigger()}
            />
          </>
        ),
      }}
      columns={[
        { header: 'Driver', className: 'max-sm:whitespace-normal', value: ({ shift }) => shift.driver?.name },
        { header: 'Trucker', isWideOnly: true, value: ({ shift }) => shift.trucker?.companyName },
        { header: 'Loads', type: 'number', total: 'sum', value: (truck) => loadsOf(truck).length },
        { ...TONS, value: (truck) => sumBy(loadsOf(truck), 'tons') },
        {
          header: 'Usual cycle (min)',
          isWideOnly: true,
          type: 'number',
          format: { precision: 0 },
          value: (truck) => medianWithoutZeros(withoutOutliers(cyclesOf(truck))),
        },
        {
          header: 'Incidents',
          hidden: !hasIncidents,
          isWideOnly: true,
          type: 'number',
          value: ({ incidents }) => incidents.length || null,
        },
      ]}
    />
  );
});
