import type { RecordOf } from '@core/store/record-types';
import { toggled } from '@lib/lists/membership';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { RawMaterialTransaction } from '@records/ticket-imports/raw-material-transaction';
import { Btn } from '@ui/buttons/btn';
import { Checkbox } from '@ui/inputs/checkbox';
import { ModeBar } from '@ui/page/mode-bar';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { rawJobNumberOf } from './raw-job-groups';
import { SalesCustomerDialog } from './sales-customer-dialog';

type Ticket = RecordOf<'material-transaction'>;

interface Props {
  tickets: readonly Ticket[];
  branchId: string;
  onCreate: (ticketIds: readonly string[]) => void;
}

/** The tickets to choose from. */
export const UnmatchedSales = observer(function UnmatchedSales({ tickets, branchId, onCreate }: Props) {
  const formatDateTime = useFormatDateTime();
  const [chosen, setChosen] = useState<readonly string[]>([]);
  const [isSettingCustomer, setIsSettingCustomer] = useState(false);
  const selected = tickets.filter(({ id }) => chosen.includes(id));
  const clear = () => setChosen([]);

  return (
    <div className="grid grid-cols-1 gap-3">
      <Checkbox
        label={`Select all ${countOf(tickets.length, 'ticket')}`}
        value={selected.length === tickets.length}
        isIndeterminate={selected.length > 0 && selected.length < tickets.length}
        onChange={() =>
          selected.length === tickets.length ? clear() : setChosen(tickets.map(({ id }) => id))
        }
      />
      <DataTable
        aria-label="Unmatched tickets"
        rows={tickets}
        columns={[
          {
            header: 'Select',
            isHeaderHidden: true,
            cell: ({ id, ticketNumber }) => (
              <Checkbox
                isLabelHidden
                label={`Select ticket ${ticketNumber ?? ''}`}
                value={chosen.includes(id)}
                onChange={() => setChosen(toggled(chosen, id))}
              />
            ),
          },
          { header: 'Job number', value: rawJobNumberOf },
          { header: 'Ticket', value: ({ ticketNumber }) => ticketNumber },
          {
            header: 'Time',
            value: ({ transactionAt }) => transactionAt,
            cell: ({ transactionAt, timeZoneId }) =>
              formatDateTime(transactionAt, 'LT', { timeZone: timeZoneId }),
          },
          {
            header: 'Units',
            type: 'number',
            value: ({ source }) =>
              source instanceof RawMaterialTransaction ? source.rawData?.units_sold : undefined,
          },
          { header: 'Material', isWideOnly: true, value: ({ materialType }) => materialType?.displayName },
          { header: 'Site', isWideOnly: true, value: ({ materialSite }) => materialSite?.name },
          {
            header: 'Sold to',
            isWideOnly: true,
            value: ({ salesCustomer }) => salesCustomer?.companyName,
          },
        ]}
      />

      {selected.length > 0 && (
        <ModeBar label="Selected tickets" onDone={clear}>
          <span className="font-medium">{countOf(selected.length, 'ticket')} selected</span>
          <Btn onClick={() => setIsSettingCustomer(true)}>Set Sales Customer</Btn>
          <Btn
            variant="primary"
            onClick={() => {
              onCreate(selected.map(({ id }) => id));
              clear();
            }}
          >
            Set Up Plans
          </Btn>
        </ModeBar>
      )}
      {isSettingCustomer && (
        <SalesCustomerDialog
          {...{ branchId }}
          tickets={selected}
          onClose={() => setIsSettingCustomer(false)}
        />
      )}
    </div>
  );
});
