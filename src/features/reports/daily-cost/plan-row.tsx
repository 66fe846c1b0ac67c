import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import { planLink } from '@features/plans/navigation/plan-link';
import { formatJobName } from '@lib/labels/job-labels';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime, useFormatWhen } from '@platform/time/use-format-date-time';
import { formatStartTime } from '@records/plans/plan-start';
import { zoneOf } from '@records/zones/zone-of';
import { FinancialRights } from '@session/rights/financial-rights';
import { Badge } from '@ui/badges/badge';
import { Card } from '@ui/cards/card';
import { TextLink } from '@ui/navigation/text-link';
import { StatusBadge } from '@ui/status/status-badge';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { type CostCodeRow, customerRateOf, type JobProductionPlanRow, linesOf } from './daily-cost-summary';

const MONEY = { type: 'currency' } as const;
const QUANTITY = { type: 'default' } as const;

type Shift = JobProductionPlanRow['shifts'][number];

/** Shows a plan with its shifts, and splits its cost by cost code. */
export const PlanRow = observer(function PlanRow({ row }: { row: JobProductionPlanRow }) {
  const formatWhen = useFormatWhen();
  const { jobProductionPlan: plan, jobSite, shifts, serviceTypeUnitOfMeasures, costCodeRows } = row;
  const { canUserViewCustomerFinancials, canUserViewTruckerFinancials } = useService(FinancialRights);
  const formatDateTime = useFormatDateTime();
  const name = plan ? formatJobName(plan) : (jobSite?.name ?? 'No plan');

  const columns: Column<Shift>[] = [
    {
      header: 'Trucker',
      value: (shift) => shift.acceptedShiftTruckerCompanyName,
      wraps: true,
    },
    { header: 'Trailer', value: (shift) => shift.acceptedShiftTrailerNumber, isWideOnly: true },
    { header: 'Tractor', value: (shift) => shift.acceptedShiftTractorNumber, isWideOnly: true },
    {
      header: 'Start',
      value: ({ startAt }) => startAt,
      cell: (shift) => formatDateTime(shift.startAt, 'LT', { timeZone: zoneOf(plan ?? shift) }),
      isWideOnly: true,
    },
    {
      header: 'Time Card',
      value: ({ timeCard }) => timeCard?.status,
      cell: ({ timeCard }) => timeCard && <StatusBadge status={timeCard.status} />,
      isWideOnly: true,
    },
    {
      ...figure('Accepted loads', (shift) => shiftOfLoads(shift)?.materialTransactionLoads),
      isWideOnly: true,
    },
    { ...figure('Accepted tons', (shift) => shiftOfLoads(shift)?.materialTransactionTons), isWideOnly: true },
    { ...figure('Hours', ({ timeCard }) => timeCard?.totalHours), isWideOnly: true },

    ...serviceTypeUnitOfMeasures.flatMap((unit): Column<Shift>[] => {
      const label = unit.unitOfMeasure?.name ?? 'Unit';

      return [
        {
          ...figure(`Billed ${label}s`, (shift) =>
            shift.timeCard ? sumBy(linesOf(shift, unit), 'quantityCustomer') : null,
          ),
          isWideOnly: true,
        },
        {
          header: `${label} Rate`,
          align: 'right',
          value: (shift) => customerRateOf(shift, unit),
          isWideOnly: true,
          hidden: !canUserViewCustomerFinancials,
        },
      ];
    }),

    {
      ...figure('Customer Amount', ({ timeCard }) => timeCard?.revenueAmount),
      format: MONEY,
      hidden: !canUserViewCustomerFinancials,
    },
    {
      ...figure('Trucker Amount', ({ timeCard }) => timeCard?.costAmount),
      format: MONEY,
      hidden: !canUserViewTruckerFinancials,
    },
  ];

  return (
    <Card
      title={plan ? <TextLink {...planLink(plan)}>{name}</TextLink> : name}
      subtitle={joinPresent(
        [
          plan?.customer?.companyName,
          formatWhen(plan?.startOn),
          plan && formatStartTime(plan),
          row.foremanName && `Planner ${row.foremanName}`,
        ],
        ' · ',
      )}
      actions={plan?.isPrevailingWage && <Badge>Prevailing wages</Badge>}
    >
      <DataTable
        title="Shifts"
        aria-label={`Shifts of ${name}`}
        exportTitle={name}
        isExportable
        rows={shifts}
        columns={columns}
      />
      {costCodeRows.length > 0 && (
        <CostCodes
          label={`Cost codes of ${name}`}
          rows={costCodeRows}
          showsAmounts={canUserViewCustomerFinancials}
        />
      )}
    </Card>
  );
});

/** Returns the working shift, which has the tickets. Only the time card names it: the customer's offer would count 0 loads. */
const shiftOfLoads = ({ timeCard }: Shift) => timeCard?.tenderJobScheduleShift;

function figure(header: string, value: Column<Shift>['value']): Column<Shift> {
  return { header, type: 'number', format: QUANTITY, value, total: 'sum' };
}

interface CostCodesProps {
  label: string;
  rows: readonly CostCodeRow[];
  showsAmounts: boolean;
}

function CostCodes({ label, rows, showsAmounts }: CostCodesProps) {
  const store = useService(Store);
  const codeOf = ({ id }: CostCodeRow) => store.peek('daily-cost-summary-only.cost-code', id);

  return (
    <DataTable
      title="Cost Codes"
      aria-label={label}
      rows={rows}
      columns={[
        { header: 'Cost Code', value: (row) => codeOf(row)?.code ?? `#${row.id}` },
        {
          header: 'Description',
          value: (row) => codeOf(row)?.description,
          wraps: true,
        },
        { header: 'Hours', type: 'number', format: QUANTITY, value: (row) => row.hours, total: 'sum' },
        {
          header: 'Subtotal',
          type: 'number',
          format: MONEY,
          value: (row) => row.subtotal,
          total: 'sum',
          hidden: !showsAmounts,
        },
      ]}
    />
  );
}
