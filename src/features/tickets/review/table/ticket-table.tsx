import { tracked } from '@core/reactive/tracked';
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { areAllMatchesVerified } from '@features/tickets/readings/ticket-value-matcher';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { underscore } from '@lib/text/casing';
import { countOf } from '@lib/text/pluralize';
import { UiStorage } from '@platform/storage/ui-storage';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Checkbox } from '@ui/inputs/checkbox';
import { ModeBar } from '@ui/page/mode-bar';
import { MultiSelect } from '@ui/selects/multi-select';
import { StatusBadge } from '@ui/status/status-badge';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useMemo, useState } from 'react';
import { jobShiftOf, shiftOf } from '../listed-ticket';
import { Corrections, correctedRecordsOf } from './corrections';
import { CostCodeDialog } from './cost-code-dialog';
import { TicketCheck } from './ticket-check';
import { ticketColumns } from './ticket-columns';

const EXPANDED_COLUMNS = 'expandedMaterialTransactionColumnList';
const PHONE_COLUMNS = new Set(['Ticket', 'Quantity', 'Unit']);
const FIGURE = { type: 'number', format: { precision: 2 }, total: 'sum' } as const;

class Selection extends ViewState {
  @tracked accessor tickets: readonly UserSourcedTicket[] = [];

  /** A group that is selected whole leaves the selection. Any other joins it. */
  toggle(group: readonly UserSourcedTicket[]): void {
    this.tickets = group.every((ticket) => this.tickets.includes(ticket))
      ? this.tickets.filter((ticket) => !group.includes(ticket))
      : uniq([...this.tickets, ...group]);
  }
}

interface Props {
  tickets: readonly UserSourcedTicket[];
  brokerId: string;
  /** Keep the list between renders. */
  hiddenColumns: readonly string[];
}

const When = observer(function When({
  ticket,
  at,
  pattern,
}: {
  ticket: UserSourcedTicket;
  at: Date | null | undefined;
  pattern: string;
}) {
  return useFormatDateTime()(at, pattern, { timeZone: shiftOf(ticket)?.timeZoneId ?? ticket.timeZoneId });
});

/** The columns that sort, or show more than their text. */
const OWN_CELLS: Record<string, Partial<Column<UserSourcedTicket>>> = {
  Date: {
    value: (ticket) => ticket.transactionAt,
    cell: (ticket) => <When ticket={ticket} at={ticket.transactionAt} pattern="ddd, MMM D" />,
  },
  Time: {
    value: (ticket) => ticket.transactionAt,
    cell: (ticket) => <When ticket={ticket} at={ticket.transactionAt} pattern="LT" />,
  },
  Status: { value: (ticket) => ticket.status, cell: (ticket) => <StatusBadge status={ticket.status} /> },
  Ticket: {
    value: (ticket) => ticket.ticketNumber,
    cell: (ticket) => (
      <span className="flex items-center gap-2">
        {ticket.ticketNumber}
        {correctedRecordsOf(ticket).length > 0 && (
          <Badge tone="yellow" size="xs">
            Not saved
          </Badge>
        )}
        {areAllMatchesVerified(ticket) && (
          <Badge tone="green" size="xs" icon="check">
            Verified
          </Badge>
        )}
      </span>
    ),
  },
  Quantity: {
    ...FIGURE,
    value: (ticket) => ticket.quantity,
    cell: ({ tons }) => formatNumber(tons, FIGURE.format),
    total: (tickets) => formatNumber(sumBy(tickets, 'tons'), FIGURE.format),
  },
  'Diverted Tons': { ...FIGURE, value: (ticket) => ticket.diversion?.divertedTons, cell: undefined },
  Shift: {
    cell: (ticket) => <When ticket={ticket} at={jobShiftOf(ticket)?.startAt} pattern="MMM D, h:mm A" />,
  },
};

const storedKeyOf = (title: string) => underscore(title.toLowerCase());

/** Tickets under all their columns. A row unfolds to be checked against its photo. */
export const TicketTable = observer(function TicketTable({ tickets, brokerId, hiddenColumns }: Props) {
  const { isMemberOfBranch } = useService(SessionUser);
  const storage = useService(UiStorage);
  const expanded = storage.get<string[]>(EXPANDED_COLUMNS);
  const selection = useViewState(Selection, {});
  const corrections = useViewState(Corrections, {});
  const [isAllocating, setIsAllocating] = useState(false);
  const selected = selection.tickets.filter((ticket) => tickets.includes(ticket));
  const clear = () => (selection.tickets = []);

  const columns = useMemo(
    (): Column<UserSourcedTicket>[] => [
      {
        header: 'Select',
        isHeaderHidden: true,
        hidden: !isMemberOfBranch,
        cell: (ticket) => (
          <Checkbox
            isLabelHidden
            label={`Select ticket ${ticket.ticketNumber ?? ''}`}
            value={selection.tickets.includes(ticket)}
            onChange={() => selection.toggle([ticket])}
          />
        ),
      },
      ...ticketColumns(hiddenColumns).map(({ title, text, isTruncated }) => ({
        header: title,
        cell: text,
        isWideOnly: !PHONE_COLUMNS.has(title),
        className: isTruncated && !expanded?.includes(storedKeyOf(title)) ? 'max-w-40 truncate' : undefined,
        ...OWN_CELLS[title],
      })),
    ],
    [expanded, hiddenColumns, isMemberOfBranch, selection],
  );
  const details = useMemo(
    () => ({
      labelOf: (ticket: UserSourcedTicket) => `ticket ${ticket.ticketNumber ?? ''}`,
      render: (ticket: UserSourcedTicket) => <TicketCheck {...{ ticket, brokerId, corrections }} />,
    }),
    [brokerId, corrections],
  );

  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center justify-between gap-3">
        {isMemberOfBranch ? (
          <Checkbox
            label={`Select all ${countOf(tickets.length, 'ticket')}`}
            value={selected.length === tickets.length}
            isIndeterminate={selected.length > 0 && selected.length < tickets.length}
            onChange={() => selection.toggle(tickets)}
          />
        ) : (
          countOf(tickets.length, 'ticket')
        )}
        <MultiSelect
          label="Columns shown in full"
          blankLabel="Widen columns"
          isLabelHidden
          size="sm"
          className="w-48"
          options={ticketColumns(hiddenColumns).flatMap(({ title, isTruncated }) =>
            isTruncated ? { value: storedKeyOf(title), label: title } : [],
          )}
          value={expanded ?? []}
          onChange={(keys) => storage.set(EXPANDED_COLUMNS, keys)}
        />
      </div>

      <DataTable aria-label="Tickets" rows={tickets} {...{ columns, details }} />

      {selected.length > 0 && (
        <ModeBar label="Selected tickets" onDone={clear}>
          <span className="font-medium">{countOf(selected.length, 'ticket')} selected</span>
          <Btn variant="primary" onClick={() => setIsAllocating(true)}>
            Set Cost Code
          </Btn>
        </ModeBar>
      )}
      {isAllocating && (
        <CostCodeDialog transactions={selected} afterSave={clear} onClose={() => setIsAllocating(false)} />
      )}
    </div>
  );
});
