import { routeView } from '@core/router/route-view';
import type { OfferedTender } from '@features/shifts/offered-tenders/records/offered-tender';
import { tenderLink } from '@features/shifts/tenders/tender-link';
import { formatJobLabel } from '@lib/labels/job-labels';
import { formatNumber, formatPercentage } from '@lib/numbers/format-number';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { CardCell } from '@ui/cards/card-cells';
import { ListFilters } from '@ui/filters/list-filters';
import { TextLink } from '@ui/navigation/text-link';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { StatusBadge } from '@ui/status/status-badge';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { type Acceptance, acceptanceByTrucker, acceptanceOf } from '../acceptance';
import { AcceptanceReportRoute } from './acceptance-report.route';

const percent = (value: number) => formatPercentage(value / 100);

/** Heading, figure, and whether phones leave the column out. */
const FIGURES: readonly (readonly [string, keyof Acceptance, boolean?])[] = [
  ['Acceptance', 'acceptancePercentage'],
  ['Offered', 'totalOffered', true],
  ['Accepted', 'totalAccepted', true],
  ['Rejected', 'totalRejected', true],
  ['Cancelled', 'totalCancelled', true],
  ['% Cancelled', 'cancelledPercentage', true],
  ['Shifts', 'totalShifts', true],
  ['By Shifts', 'acceptancePercentageByShifts', true],
];

function figureColumns(total: Acceptance): Column<Acceptance>[] {
  return FIGURES.map(([header, key, isWideOnly]) => {
    const isCount = key.startsWith('total');
    const figureOf = (row: Acceptance) => (isCount ? row[key] : row[key] / 100);

    return {
      header,
      isWideOnly,
      type: 'number',
      format: isCount ? undefined : { type: 'percentage' },
      value: figureOf,
      total: () => figureOf(total),
    };
  });
}

export const AcceptanceReportView = routeView(AcceptanceReportRoute, ({ screen, modelTask }) => (
  <ReportPage
    title="Tender Acceptance"
    subtitle="How much of what truckers were offered they took"
    icon="tender"
    toolbar={<ListFilters screen={screen} />}
    from={modelTask}
    isEmpty={(tenders) => tenders.length === 0}
    empty={{ title: 'No tenders', description: 'No trucker was offered work that starts on these days.' }}
  >
    {(tenders) => <Report tenders={tenders} />}
  </ReportPage>
));

interface Props {
  tenders: readonly OfferedTender[];
}

const Report = observer(function Report({ tenders }: Props) {
  const total = acceptanceOf(tenders);

  return (
    <>
      <Figures>
        <CardCell label="Tenders offered">{formatNumber(total.totalOffered)}</CardCell>
        <CardCell label="Acceptance" hint="Cancelled tenders count as accepted">
          {percent(total.acceptancePercentage)}
        </CardCell>
        <CardCell label="By shifts" hint={`of ${formatNumber(total.totalShifts)} offered`}>
          {percent(total.acceptancePercentageByShifts)}
        </CardCell>
        <CardCell label="Rejected">{formatNumber(total.totalRejected)}</CardCell>
      </Figures>

      <DataTable
        title="By Trucker"
        isExportable
        rows={acceptanceByTrucker(tenders)}
        rowKey={({ truckerId }) => truckerId}
        columns={[
          {
            header: 'Trucker',
            value: (row) => row.truckerCompanyName,
            className: 'min-w-32 whitespace-normal',
          },
          ...figureColumns(total),
        ]}
        details={{
          labelOf: (row) => row.truckerCompanyName ?? 'Trucker',
          render: (row) => <Tenders tenders={row.tenders} />,
        }}
      />
    </>
  );
});

const Tenders = observer(function Tenders({ tenders }: Props) {
  const formatWhen = useFormatWhen();

  return (
    <DataTable
      aria-label="Tenders"
      rows={tenders}
      columns={[
        {
          header: 'Start',
          value: (tender) => tender.startAt,
          cell: (tender) => (
            <TextLink {...tenderLink(tender)}>
              {formatWhen(tender.startAt, { timeZone: zoneOf(tender) })}
            </TextLink>
          ),
        },
        { header: 'Job', isWideOnly: true, value: (tender) => formatJobLabel(tender.job?.jobProductionPlan) },
        { header: 'Customer', isWideOnly: true, value: (tender) => tender.job?.customer?.companyName },
        { header: 'Shifts', type: 'number', value: (tender) => tender.tenderJobScheduleShifts.length },
        {
          header: 'Status',
          value: (tender) => tender.status,
          cell: (tender) => <StatusBadge status={tender.status} />,
        },
      ]}
    />
  );
});
