import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { arrayMedian, sumBy, withoutOutliers } from '@lib/numbers/statistics';
import { compact } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { CardViewSwitch } from '@ui/cards/card-view-switch';
import { LoadedItems } from '@ui/states/loaded-items';
import { StatusBadge } from '@ui/status/status-badge';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { PlanProps } from '../plan';

const VIEWS = [
  { value: 'trucks', label: 'By truck' },
  { value: 'materials', label: 'By material' },
  { value: 'tickets', label: 'All tickets' },
];

const RESOURCES_QUERY = {
  include: [
    '',
    '.accepted-trucker',
    '.seller-operations-contact',
    '.material-transactions',
    '.material-transactions.material-type',
    '.material-transactions.material-site',
    '.material-transactions.material-site.material-supplier',
    '.material-transactions.trip',
    '.material-transactions.trip.tender-job-schedule-shift',
    '.material-transactions.trip.origin',
    '.material-transactions.trip.destination',
    '.material-transactions.file-attachments',
    '.material-transactions.source',
    '.tender',
    '.material-transactions.material-unit-of-measure-quantities.unit-of-measure',
    '.job-schedule-shift.job',
    '.job-schedule-shift.job.customer',
    '.job-schedule-shift.job.job-production-plan',
    '.job-schedule-shift.accepted-customer-tender-job-schedule-shift',
  ].map((path) => `tender-job-schedule-shifts${path}`),
  meta: { tender_job_schedule_shift: 'calculations', job_schedule_shift: 'accepted_shift_assignment' },
};

const TONS = { header: 'Tons', type: 'number', format: { precision: 2 }, total: 'sum' } as const;
const NO_TICKETS = { title: 'No tickets yet', isCompact: true };

type Shift = RecordOf<'tender-job-schedule-shift'>;

interface PlanTicketsProps extends PlanProps {
  view: string;
  onSelectView: (view: string) => void;
}

/** What the trucks have hauled. It loads again whenever the page's refresh brings new tons. */
export const PlanTickets = observer(function PlanTickets({ plan, view, onSelectView }: PlanTicketsProps) {
  const shifts = useComputedTask([plan.id, plan.tons], function* () {
    yield* plan.reload(RESOURCES_QUERY);
    return plan.brokerShifts.filter((shift) => shift.materialTransactions.length > 0);
  });

  return (
    <>
      <CardViewSwitch aria-label="Tickets shown" options={VIEWS} selected={view} onSelect={onSelectView} />

      {view === 'materials' ? (
        <TonsByMaterial plan={plan} />
      ) : (
        <LoadedItems from={shifts} empty={NO_TICKETS}>
          {(hauling) => (view === 'tickets' ? <Tickets shifts={hauling} /> : <Trucks shifts={hauling} />)}
        </LoadedItems>
      )}
    </>
  );
});

function Trucks({ shifts }: { shifts: readonly Shift[] }) {
  const loadsOf = (shift: Shift) => shift.materialTransactions.filter((ticket) => ticket.isNotInvalidated);
  const cyclesOf = (shift: Shift) => compact(loadsOf(shift).map((ticket) => ticket.cycleMinutes));

  return (
    <DataTable
      aria-label="Tickets by truck"
      rows={shifts}
      showIndex
      columns={[
        { header: 'Driver', value: (shift) => shift.driver?.name },
        { header: 'Trucker', isWideOnly: true, value: (shift) => shift.trucker?.companyName },
        { header: 'Loads', type: 'number', total: 'sum', value: (shift) => loadsOf(shift).length },
        { ...TONS, value: (shift) => sumBy(loadsOf(shift), 'tons') },
        {
          header: 'Usual cycle (min)',
          isWideOnly: true,
          type: 'number',
          format: { precision: 0 },
          value: (shift) => arrayMedian(withoutOutliers(cyclesOf(shift))),
        },
      ]}
    />
  );
}

const Tickets = observer(function Tickets({ shifts }: { shifts: readonly Shift[] }) {
  const formatDateTime = useFormatDateTime();

  return (
    <DataTable
      aria-label="Tickets"
      rows={shifts.flatMap((shift) => shift.materialTransactions)}
      defaultSort={{ by: 'Time', direction: 'ascending' }}
      columns={[
        {
          header: 'Time',
          value: (ticket) => ticket.transactionAt,
          cell: (ticket) => formatDateTime(ticket.transactionAt, 'LT', { timeZone: ticket.timeZoneId }),
        },
        { header: 'Ticket', value: (ticket) => ticket.ticketNumber },
        { header: 'Driver', value: (ticket) => ticket.trip?.tenderJobScheduleShift?.driver?.name },
        { header: 'Material', value: (ticket) => ticket.materialType?.name },
        { ...TONS, value: (ticket) => (ticket.isInvalidated ? null : ticket.tons) },
        {
          header: 'Status',
          value: (ticket) => ticket.status,
          cell: (ticket) => <StatusBadge status={ticket.status} />,
        },
      ]}
    />
  );
});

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
          rowKey={(row) => String(rows.indexOf(row))}
          columns={[
            { header: 'Material', value: (row) => row.material_type_name },
            { ...TONS, value: (row) => Number(row.tons) },
          ]}
        />
      )}
    </LoadedItems>
  );
});
