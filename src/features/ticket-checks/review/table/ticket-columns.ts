import { preloadLabel, preloadOf } from '@features/tickets/preloads/preloads';
import { formatInZone } from '@lib/dates/format-in-zone';
import { yesNo } from '@lib/labels/value-labels';
import type { Maybe } from '@lib/values/presence';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { equipmentOf, jobOf, jobShiftOf, rawSalesCustomerOf, shiftOf } from '../listed-ticket';

export interface TicketColumn {
  title: string;
  /** The cell's text in an export. The table shows it too, unless `OWN_CELLS` has a cell for the column. */
  text: (ticket: UserSourcedTicket) => Maybe<string | number>;
  isTruncated?: boolean;
}

function timeOf(ticket: UserSourcedTicket, pattern: string): string {
  return formatInZone(
    ticket.transactionAt,
    pattern,
    shiftOf(ticket)?.timeZoneId ?? ticket.timeZoneId ?? 'utc',
  );
}

function costCodesOf({ materialTransactionCostCodeAllocation: allocation }: UserSourcedTicket): string {
  return (allocation?.costCodeIdsViaDetails ?? [])
    .flatMap((id) => allocation?.costCodes.find((code) => code.id === id)?.label ?? [])
    .join(',');
}

function preloadTextOf(ticket: UserSourcedTicket): string | undefined {
  const preload = preloadOf(ticket);
  return preload && preloadLabel(preload);
}

const COLUMNS: readonly TicketColumn[] = [
  { title: 'Date', text: (ticket) => timeOf(ticket, 'ddd, MMM D, YYYY h:mm A') },
  { title: 'Time', text: (ticket) => timeOf(ticket, 'HH:mm:ss') },
  { title: 'Status', text: (ticket) => ticket.status },
  { title: 'Inspection', text: (ticket) => yesNo(ticket.isInspected) },
  { title: 'Ticket', text: (ticket) => ticket.ticketNumber },
  { title: 'Quantity', text: (ticket) => ticket.shownQuantity },
  { title: 'Unit', text: (ticket) => ticket.unitOfMeasure?.name },
  { title: 'Diverted Tons', text: (ticket) => ticket.diversion?.divertedTons },
  { title: 'Material Type', isTruncated: true, text: (ticket) => ticket.materialTypeDisplayName },
  { title: 'Trucker', isTruncated: true, text: (ticket) => shiftOf(ticket)?.acceptedTrucker?.companyName },
  { title: 'Shift', text: (ticket) => jobShiftOf(ticket)?.startAt?.toString() },
  { title: 'Driver', isTruncated: true, text: (ticket) => jobShiftOf(ticket)?.acceptedShiftDriverName },
  { title: 'Preloaded Trailer', text: preloadTextOf },
  { title: 'Equipment', text: equipmentOf },
  { title: 'Cost Code', text: costCodesOf },
  { title: 'Customer', isTruncated: true, text: (ticket) => jobOf(ticket)?.customer?.companyName },
  {
    title: 'Sales Customer',
    text: (ticket) => ticket.salesCustomer?.companyName ?? rawSalesCustomerOf(ticket),
  },
  { title: 'Plan', text: (ticket) => jobShiftOf(ticket)?.jobProductionPlanJobName },
  {
    title: 'Material Supplier',
    isTruncated: true,
    text: (ticket) => ticket.materialSite?.materialSupplier?.companyName,
  },
  { title: 'Job Site', isTruncated: true, text: (ticket) => ticket.trip?.jobSite?.name },
  { title: 'Material Site', isTruncated: true, text: (ticket) => ticket.materialSite?.name },
];

/** Returns the columns that are not hidden. `hiddenColumns` holds titles in lower case and without spaces: "divertedtons". */
export function ticketColumns(hiddenColumns: readonly string[]): TicketColumn[] {
  return COLUMNS.filter(({ title }) => !hiddenColumns.includes(title.toLowerCase().replaceAll(' ', '')));
}
