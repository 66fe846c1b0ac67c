import { useService } from '@core/services/use-service';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { loadSummary } from '@records/summaries/load-summary';
import type { SummaryRow } from '@records/summaries/summary-table';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { groupByMaterial, loadsOf, tonsOf } from './material-groups';

const GROUP_BY = ['broker', 'customer', 'job_production_plan', 'date', 'material_type'];
const NUMBER = { type: 'number', total: 'sum' } as const;

type Props = { projectId: string } | { materialSiteId: string; date: Day };

/** The tons and loads of the accepted tickets of a project, or of a site's day. The server adds them up. */
export const MaterialSummary = observer(function MaterialSummary(props: Props) {
  const store = useService(Store);
  const isOfSite = 'materialSiteId' in props;
  const subject = isOfSite ? [props.materialSiteId, props.date] : [props.projectId];

  const load = useComputedTask(subject, function* ([id, date]) {
    const filters = {
      ...(isOfSite ? { date_min: date, date_max: date, material_site: id } : { project: id }),
      status: 'accepted',
    };
    const ask = (groupBy: readonly string[]) =>
      spawn(store, () => loadSummary(store, 'material-transaction-summary', { filters, groupBy }));

    return yield* all({
      summary: ask(isOfSite ? [...GROUP_BY, 'material_site'] : GROUP_BY),
      totalSummary: spawn(store, () => orIfFailed(ask([isOfSite ? 'material_site' : 'project']), undefined)),
    });
  });
  useRefreshWhileShown(load);

  return (
    // A project's page or tab has this title already.
    <Card title={isOfSite && 'Material Summary'} icon="material-transaction">
      <Loaded from={load}>
        {({ summary, totalSummary }) => {
          const { rows } = summary;
          // If the total could not be loaded, the rows are added up instead.
          const totals = totalSummary?.rows ?? rows;

          return rows.length === 0 ? (
            <EmptyState isCompact title="No tickets yet" description="Accepted tickets are added up here." />
          ) : (
            <>
              <CardCells>
                <CardCell label="Tons" hint="Accepted tickets only">
                  {formatNumber(sumBy(totals, tonsOf), { format: '0,0.[00]' })}
                </CardCell>
                <CardCell label="Loads">{formatNumber(sumBy(totals, loadsOf))}</CardCell>
              </CardCells>
              <DataTable
                aria-label="Materials"
                rows={groupByMaterial(rows)}
                columns={[
                  {
                    header: 'Material',
                    wraps: true,
                    value: (group) => group.materialTypeName,
                  },
                  {
                    header: 'Tons',
                    ...NUMBER,
                    format: { format: '0,0.[00]' },
                    value: (group) => group.totalTon,
                  },
                  { header: 'Loads', ...NUMBER, value: (group) => group.totalLoad },
                ]}
                details={{
                  labelOf: (group) => group.materialTypeName,
                  render: (group) => <MaterialDays rows={group.summaries} />,
                }}
              />
            </>
          );
        }}
      </Loaded>
    </Card>
  );
});

function MaterialDays({ rows }: { rows: readonly SummaryRow[] }) {
  return (
    <DataTable
      aria-label="By plan and day"
      size="sm"
      isInset
      rows={rows.map((row, index) => ({ id: String(index), row }))}
      defaultSort={{ by: 'Date', direction: 'descending' }}
      columns={[
        {
          header: 'Date',
          value: ({ row }) => row.date,
          cell: ({ row }) => formatDay(String(row.date), 'll'),
        },
        {
          header: 'Plan',
          wraps: true,
          value: ({ row }) => row.job_production_plan_name,
        },
        {
          header: 'Customer',
          isWideOnly: true,
          wraps: true,
          value: ({ row }) => row.customer_name,
        },
        { header: 'Tons', ...NUMBER, format: { format: '0,0.[00]' }, value: ({ row }) => tonsOf(row) },
        { header: 'Loads', ...NUMBER, value: ({ row }) => loadsOf(row) },
      ]}
    />
  );
}
