import { uniq } from '@lib/lists/uniq';
import { containsText } from '@lib/text/search';
import { compact, isPresent } from '@lib/values/presence';
import type { RawTicketRow } from '@records/tickets/ticket-checksum';

export const GROUPINGS = [
  { value: 'isVoided', label: 'Voided' },
  { value: 'trip_origin_name', label: 'Material Site' },
  { value: 'truck_name', label: 'Truck' },
] as const;

export type Grouping = (typeof GROUPINGS)[number]['value'];

export interface ChecksumGroup {
  name: string;
  rows: readonly RawTicketRow[];
}

interface Reason {
  id: number | string;
  material_type_not_in_scope_reason: string;
}

/** Returns the id of the ticket that the server has made of a recorded row. */
export function ticketIdOf({ material_transaction_description: { id } }: RawTicketRow): string | undefined {
  return isPresent(id) ? String(id) : undefined;
}

export const isVoided = (row: RawTicketRow): boolean => row.isVoided !== 'F';

export function driverNamesOf(
  descriptions: readonly { shift_id: number | string; driver_name: string | null }[],
): ReadonlyMap<number, string | null> {
  return new Map(descriptions.map((shift) => [Number(shift.shift_id), shift.driver_name]));
}

export function searchRows(
  rows: readonly RawTicketRow[],
  text: string,
  drivers: ReadonlyMap<number, string | null>,
): readonly RawTicketRow[] {
  if (!text.trim()) return rows;

  return rows.filter((row) => {
    const driver = drivers.get(Number(row.material_transaction_description.tender_job_schedule_shift_id));
    return compact([row.ticket_number, row.truck_name, driver, row.material_name]).some((value) =>
      containsText(value, text),
    );
  });
}

export function groupRows(rows: readonly RawTicketRow[], groupBy: Grouping): ChecksumGroup[] {
  if (groupBy === 'isVoided')
    return [
      { name: 'Voided', rows: rows.filter(isVoided) },
      { name: 'Not Voided', rows: rows.filter((row) => !isVoided(row)) },
    ];

  return uniq(rows.map((row) => row[groupBy])).map((value) => ({
    name: value ?? 'Not named',
    rows: rows.filter((row) => row[groupBy] === value),
  }));
}

/** Groups the matched tickets whose material the plan does not have, by the reason that the server gives. */
export function groupByReason(
  rows: readonly RawTicketRow[],
  reasons: readonly Reason[],
): { reason: string; rows: RawTicketRow[] }[] {
  return uniq(reasons.map((entry) => entry.material_type_not_in_scope_reason)).flatMap((reason) => {
    const ids = new Set(
      reasons
        .filter((entry) => entry.material_type_not_in_scope_reason === reason)
        .map(({ id }) => Number(id)),
    );
    const rowsOfReason = rows.filter((row) => ids.has(Number(ticketIdOf(row))));

    return rowsOfReason.length > 0 ? { reason, rows: rowsOfReason } : [];
  });
}
