import type { RecordOf } from '@core/store/record-types';
import type { Seen } from '@data/persistence/recheck';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { SelectableTable } from '@ui/tables/selectable-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { rawJobNumberOf, unitsSoldOf } from './raw-job-groups';
import { SalesCustomerDialog } from './sales-customer-dialog';

type Ticket = RecordOf<'material-transaction'>;

interface Props {
  tickets: readonly Ticket[];
  branchId: string;
  /** Whether plans are being created. Until that is done, further tickets would be ignored. */
  isCreating: boolean;
  onCreate: (tickets: readonly Seen<Ticket>[]) => void;
}

const ticketNumberOf = ({ ticketNumber }: Ticket) => ticketNumber;

/** Lists the tickets from which the user chooses. */
export const UnmatchedSales = observer(function UnmatchedSales({
  tickets,
  branchId,
  isCreating,
  onCreate,
}: Props) {
  const formatDateTime = useFormatDateTime();

  return (
    <SelectableTable
      aria-label="Unmatched tickets"
      noun="ticket"
      nameOf={ticketNumberOf}
      rows={tickets}
      columns={[
        { header: 'Job number', value: rawJobNumberOf },
        { header: 'Ticket', value: ticketNumberOf },
        {
          header: 'Time',
          value: ({ transactionAt }) => transactionAt,
          cell: (ticket) => formatDateTime(ticket.transactionAt, 'LT', { timeZone: zoneOf(ticket) }),
        },
        {
          header: 'Units',
          type: 'number',
          format: { type: 'default' },
          value: (ticket) => unitsSoldOf(ticket) || null,
        },
        { header: 'Material', isWideOnly: true, value: ({ materialType }) => materialType?.displayName },
        { header: 'Site', isWideOnly: true, value: ({ materialSite }) => materialSite?.name },
        { header: 'Sold to', isWideOnly: true, value: ({ salesCustomer }) => salesCustomer?.companyName },
      ]}
      bulkActions={(selected, clear) => (
        <>
          <SetCustomer tickets={selected} branchId={branchId} />
          <Btn
            variant="primary"
            isDisabled={isCreating}
            onClick={() => {
              onCreate(selected);
              clear();
            }}
          >
            Set Up Plans
          </Btn>
        </>
      )}
    />
  );
});

function SetCustomer(props: { tickets: readonly Seen<Ticket>[]; branchId: string }) {
  const [isOpen, setIsOpen] = useState(false);

  return (
    <>
      <Btn onClick={() => setIsOpen(true)}>Set Sales Customer</Btn>
      {isOpen && <SalesCustomerDialog {...props} onClose={() => setIsOpen(false)} />}
    </>
  );
}
