import { formatNumber, type NumberFormat } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { nameIn, type SummaryRow, type SummaryTable } from '@records/summaries/summary-table';
import { CUSTOMER } from '@session/navigation/perspectives';
import { TextLink } from '@ui/navigation/text-link';
import { StatusBadge } from '@ui/status/status-badge';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { type Production, productionOf, shortfallTone } from './production';

const WHOLE = { precision: 0 };
const SHARE = { format: '0%' };

function figure(header: string, key: keyof Production, format: NumberFormat): Column<SummaryRow> {
  return {
    header,
    format,
    type: 'number',
    value: (row) => productionOf([row])[key],
    total: (rows) => productionOf(rows)[key],
  };
}

export const jobOf = (row: SummaryRow) =>
  nameIn(row, 'job_name') || nameIn(row, 'job_number') || 'Unnamed job';

/** Lists the plans. Those that are furthest below their goal come first. */
export function PlansTable({ table }: { table: SummaryTable }) {
  const hasCustomers = table.levels.includes('customer');

  const columns: Column<SummaryRow>[] = [
    {
      header: 'Job',
      value: jobOf,
      cell: (row) => (
        <TextLink
          to={`${CUSTOMER}.job-production-plans.show`}
          params={{
            job_production_plan_id: String(row.job_production_plan),
            ...(hasCustomers && { customer_id: String(row.customer) }),
          }}
        >
          {jobOf(row)}
        </TextLink>
      ),
      wraps: true,
      className: 'min-w-32 sm:min-w-40',
    },
    { header: 'Number', value: (row) => row.job_number, isWideOnly: true },
    {
      header: hasCustomers ? 'Customer' : 'Contractor',
      value: (row) =>
        joinPresent(
          [nameIn(row, 'customer'), row.is_contractor_not_default ? nameIn(row, 'contractor') : null],
          ' for ',
        ),
      hidden: !hasCustomers && !table.rows.some((row) => row.is_contractor_not_default),
      wraps: true,
      isWideOnly: true,
    },
    { header: 'Planner', value: (row) => row.planner_name, isWideOnly: true },
    {
      header: 'Materials',
      value: (row) => nameIn(row, 'material_type_ultimate_parent_qualified_names').replaceAll(',', ', '),
      className: 'min-w-24 whitespace-normal',
      isWideOnly: true,
    },
    {
      header: 'Status',
      value: (row) => row.status,
      cell: (row) => <StatusBadge status={nameIn(row, 'status')} />,
      isWideOnly: true,
    },
    { ...figure('Progress', 'goalShare', SHARE), cell: (row) => <GoalShare row={row} /> },
    figure('Tons', 'tons', WHOLE),
    { ...figure('Goal', 'goalTons', WHOLE), isWideOnly: true },
    { ...figure('Hours', 'hours', { precision: 1 }), isWideOnly: true },
    { ...figure('Tons/Hr', 'tonsPerHour', WHOLE), isWideOnly: true },
  ];

  return (
    <DataTable
      title="Plans"
      size="sm"
      isExportable
      rows={table.rows}
      rowKey={(row) => String(row.job_production_plan)}
      columns={columns}
      defaultSort={{ by: 'Progress', direction: 'ascending' }}
    />
  );
}

function GoalShare({ row }: { row: SummaryRow }) {
  const { goalShare } = productionOf([row]);
  const tone = shortfallTone(goalShare);

  return (
    <span data-tone={tone} className={tone && 'font-semibold text-tone-ink'}>
      {formatNumber(goalShare, SHARE)}
    </span>
  );
}
