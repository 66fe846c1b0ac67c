import { jobOf } from '@features/reports/daily-performance/plans-table';
import { hasGoal } from '@features/reports/daily-performance/production';
import { averageLoad } from '@lib/hauling/tickets';
import { formatNumber } from '@lib/numbers/format-number';
import { tonsToCubicYards } from '@lib/units/quantity';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { figureIn, nameIn } from '@records/summaries/summary-table';
import { zoneOf } from '@records/zones/zone-of';
import { CUSTOMER } from '@session/navigation/perspectives';
import { ProgressBar } from '@ui/loading/progress-bar';
import { TextLink } from '@ui/navigation/text-link';
import { MultiSelect } from '@ui/selects/multi-select';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { PlanProgress, ScoredRow } from './plan-progress';
import { paceOf, progressOf, tonsOf } from './progress';
import type { PlanProgressScreen } from './screens/plan-progress.route';

const SETTING_OPTIONS = ['Start At', 'Project Manager', 'Planner', 'Customer', 'Job Number'] as const;

const WHOLE = { precision: 0 };
const HOURS = { precision: 1 };

interface Props {
  board: PlanProgress;
  screen: PlanProgressScreen;
}

/** Lists the plans. Those with the least progress come first. */
export const ProgressTable = observer(function ProgressTable({ board, screen }: Props) {
  const formatDateTime = useFormatDateTime();
  const ticketsOf = ({ planId }: ScoredRow) => board.tickets.value?.get(planId);
  const startOf = ({ planId }: ScoredRow) => board.starts.value?.get(planId);
  const densityOf = ({ planId }: ScoredRow) => board.densities.value?.get(planId);

  const details: Record<(typeof SETTING_OPTIONS)[number], Pick<Column<ScoredRow>, 'value' | 'cell'>> = {
    'Start At': {
      value: (scored) => startOf(scored)?.startAtComputed,
      cell(scored) {
        const plan = startOf(scored);
        return plan?.startTime && formatDateTime(plan.startAtComputed, 'LT', { timeZone: zoneOf(plan) });
      },
    },
    'Project Manager': { value: ({ row }) => nameIn(row, 'project_manager') },
    Planner: { value: ({ row }) => nameIn(row, 'planner') },
    Customer: { value: ({ row }) => nameIn(row, 'customer') },
    'Job Number': { value: ({ row }) => nameIn(row, 'job_number') },
  };

  return (
    <DataTable
      title="Plans"
      size="sm"
      isExportable
      rows={board.shown}
      rowKey={({ planId }) => planId}
      emptyText="No plan matches"
      defaultSort={{ by: 'Progress', direction: 'ascending' }}
      actions={
        // A phone has no room for these columns, so it does not offer them.
        <div className="max-sm:hidden">
          <MultiSelect
            label="Columns"
            isLabelHidden
            size="sm"
            blankLabel="Columns"
            value={screen.settings}
            options={SETTING_OPTIONS.map((value) => ({ value, label: value }))}
            onChange={(names) => (screen.settings = names)}
          />
        </div>
      }
      columns={[
        {
          header: 'Job',
          value: ({ row }) => jobOf(row),
          cell: ({ row, planId }) => (
            <TextLink
              to={`${CUSTOMER}.job-production-plans.show`}
              params={{ customer_id: String(row.customer), job_production_plan_id: planId }}
            >
              {jobOf(row)}
            </TextLink>
          ),
          wraps: true,
          className: 'min-w-36',
        },
        ...SETTING_OPTIONS.map((header) => ({
          header,
          ...details[header],
          hidden: !screen.settings.includes(header),
          isWideOnly: true,
          className: 'min-w-20 whitespace-normal',
        })),
        {
          header: 'Progress',
          type: 'number',
          format: { format: '0%' },
          value: ({ row }) => (hasGoal(row) ? progressOf(row) : null),
          cell: ({ row }) =>
            hasGoal(row) && (
              <div className="min-w-20">
                <span>{formatNumber(progressOf(row), { format: '0%' })}</span>
                <ProgressBar
                  label={`Progress of ${jobOf(row)}`}
                  isLabelHidden
                  value={Math.min(progressOf(row), 1)}
                  max={1}
                  tone={progressOf(row) >= 1 ? 'green' : 'accent'}
                />
              </div>
            ),
        },
        {
          header: 'Tons',
          type: 'number',
          format: WHOLE,
          value: ({ row }) => tonsOf(row),
          cell: (scored) => {
            const density = densityOf(scored);
            const tons = tonsOf(scored.row);

            return (
              <>
                {formatNumber(tons, WHOLE)}
                {density && (
                  <span className="block text-xs text-ink-muted">
                    {formatNumber(tonsToCubicYards(tons, density), WHOLE)} cubic yards
                  </span>
                )}
              </>
            );
          },
        },
        { header: 'Goal', type: 'number', format: WHOLE, value: ({ row }) => figureIn(row, 'goal_tons_sum') },
        {
          header: 'Hours',
          type: 'number',
          format: HOURS,
          value: ({ row }) => figureIn(row, 'production_hours_sum'),
          isWideOnly: true,
        },
        {
          header: 'Goal Hours',
          type: 'number',
          format: HOURS,
          value: ({ row }) => figureIn(row, 'goal_production_hours_sum'),
          isWideOnly: true,
        },
        {
          header: 'Production Rate',
          type: 'number',
          format: { format: '0%' },
          value: ({ row }) => (hasGoal(row) ? paceOf(row) : null),
          isWideOnly: true,
        },
        {
          header: 'Tickets',
          type: 'number',
          value: (scored) => ticketsOf(scored)?.length,
          cell: (scored) => {
            const tickets = ticketsOf(scored);
            const load = averageLoad(tickets ?? []);

            return (
              tickets && (
                <>
                  {tickets.length}
                  {load !== null && (
                    <span className="block text-xs text-ink-muted">
                      {formatNumber(load, HOURS)} tons each
                    </span>
                  )}
                </>
              )
            );
          },
          isWideOnly: true,
        },
      ]}
    />
  );
});
