import { useService } from '@core/services/use-service';
import type { Seen } from '@data/persistence/recheck';
import { areAllMatchesVerified } from '@features/tickets/photo-texts/ticket-value-matcher';
import { countedLoads } from '@lib/hauling/tickets';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { underscore } from '@lib/text/casing';
import { UiStorage } from '@platform/storage/ui-storage';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Switch } from '@ui/inputs/switch';
import { MultiSelect } from '@ui/selects/multi-select';
import { StatusBadge } from '@ui/status/status-badge';
import type { Column } from '@ui/tables/column';
import { SelectableTable } from '@ui/tables/selectable-table';
import { unitTotals } from '@ui/tables/unit-totals';
import { observer } from 'mobx-react-lite';
import { useMemo, useState } from 'react';
import { jobShiftOf, shiftOf } from '../listed-ticket';
import { type Corrections, correctedRecordsOf } from './corrections';
import { CostCodeDialog } from './cost-code-dialog';
import { FormattedExportDialog } from './formatted-export-dialog';
import { TicketCheck } from './ticket-check';
import { ticketColumns } from './ticket-columns';

const EXPANDED_COLUMNS = 'expandedMaterialTransactionColumnList';
const PHONE_COLUMNS = new Set(['Ticket', 'Quantity']);
const FIGURE = { type: 'number', format: { precision: 2 } } as const;

interface Props {
  tickets: readonly UserSourcedTicket[];
  brokerId: string;
  /** Belongs to the page. While the user looks for other tickets, this table may disappear, and the typed corrections must stay. */
  corrections: Corrections;
  /** Pass the same list in each render. A new one makes the table build its columns again. */
  hiddenColumns: readonly string[];
  /** Some tickets have not loaded yet. */
  isIncomplete?: boolean;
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
  return useFormatDateTime()(at, pattern, { timeZone: shiftOf(ticket)?.timeZoneId ?? zoneOf(ticket) });
});

const divertedTonsOf = ({ diversion }: UserSourcedTicket) => diversion?.divertedTons;

/**
 * The columns that can be sorted, or that show more than their text. Rejected and voided tickets stay in the list, but the totals leave
 * them out.
 */
const OWN_CELLS: Record<string, Partial<Column<UserSourcedTicket>>> = {
  Date: {
    value: (ticket) => ticket.transactionAt,
    cell: (ticket) => <When ticket={ticket} at={ticket.transactionAt} pattern="ddd, MMM D" />,
  },
  Time: {
    value: (ticket) => ticket.transactionAt,
    cell: (ticket) => <When ticket={ticket} at={ticket.transactionAt} pattern="LT" />,
  },
  Status: {
    value: (ticket) => ticket.status,
    cell: (ticket) => <StatusBadge status={ticket.isVoided ? 'voided' : ticket.status} />,
  },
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
    cell: ({ shownQuantity }) => formatNumber(shownQuantity, FIGURE.format),
    total: (tickets) =>
      unitTotals(
        countedLoads(tickets).map(({ shownQuantity, unitOfMeasure }) => ({
          quantity: shownQuantity,
          unit: unitOfMeasure?.name,
        })),
        FIGURE.format,
      ),
  },
  'Diverted Tons': {
    ...FIGURE,
    value: divertedTonsOf,
    cell: undefined,
    total: (tickets) => sumBy(countedLoads(tickets), divertedTonsOf),
  },
  Shift: {
    cell: (ticket) => <When ticket={ticket} at={jobShiftOf(ticket)?.startAt} pattern="MMM D, h:mm A" />,
  },
};

const ticketNumberOf = (ticket: UserSourcedTicket) => ticket.ticketNumber;
const storedKeyOf = (title: string) => underscore(title.toLowerCase());

/** A table of tickets. A row unfolds, so that the user can check the ticket against its photo. */
export const TicketTable = observer(function TicketTable(props: Props) {
  const { tickets, brokerId, corrections, hiddenColumns, isIncomplete } = props;
  const { isMemberOfBranch } = useService(SessionUser);
  const storage = useService(UiStorage);
  const expanded = storage.get<string[]>(EXPANDED_COLUMNS);
  const [showsRates, setShowsRates] = useState(false);

  const columns = useMemo(
    () =>
      ticketColumns(hiddenColumns).map(({ title, text, isTruncated }): Column<UserSourcedTicket> => ({
        header: title,
        cell: text,
        isWideOnly: !PHONE_COLUMNS.has(title),
        className: isTruncated && !expanded?.includes(storedKeyOf(title)) ? 'max-w-40 truncate' : undefined,
        ...OWN_CELLS[title],
      })),
    [expanded, hiddenColumns],
  );
  const details = useMemo(
    () => ({
      labelOf: (ticket: UserSourcedTicket) => `ticket ${ticket.ticketNumber ?? ''}`,
      render: (ticket: UserSourcedTicket) => (
        <TicketCheck {...{ ticket, brokerId, corrections, showsRates }} />
      ),
    }),
    [brokerId, corrections, showsRates],
  );

  return (
    <SelectableTable
      aria-label="Tickets"
      noun="ticket"
      nameOf={ticketNumberOf}
      canSelect={isMemberOfBranch}
      rows={tickets}
      {...{ columns, details, isIncomplete }}
      controls={
        <div className="flex flex-wrap items-center gap-3">
          {isMemberOfBranch && <Switch label="Show rates" value={showsRates} onChange={setShowsRates} />}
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
      }
      bulkActions={(selected, clear) => (
        <BulkActions transactions={selected} brokerId={brokerId} clear={clear} />
      )}
    />
  );
});

function BulkActions(props: {
  transactions: readonly Seen<UserSourcedTicket>[];
  brokerId: string;
  clear: () => void;
}) {
  const { transactions, brokerId, clear } = props;
  const [dialog, setDialog] = useState<'cost-code' | 'export'>();
  const onClose = () => setDialog(undefined);

  return (
    <>
      <Btn variant="primary" onClick={() => setDialog('cost-code')}>
        Set Cost Code
      </Btn>
      <Btn onClick={() => setDialog('export')}>Export with a Formatter</Btn>
      {dialog === 'cost-code' && <CostCodeDialog {...{ transactions, onClose }} afterSave={clear} />}
      {dialog === 'export' && <FormattedExportDialog {...{ transactions, brokerId, onClose }} />}
    </>
  );
}
