import type { RecordOf } from '@core/store/record-types';
import { roundTo } from '@lib/numbers/arithmetic';
import { RawMaterialTransaction } from '@records/ticket-imports/raw-material-transaction';

type Ticket = RecordOf<'material-transaction'>;

export interface GroupMaterial {
  materialTypeId: string;
  materialSiteId: string | null | undefined;
  quantity: number;
}

/** The tickets that a supplier sold under one of its own job numbers. */
export interface RawJobGroup {
  rawJobNumber: string;
  tickets: Ticket[];
  materials: GroupMaterial[];
}

const isWhole = (text: string) => /^(0|[1-9]\d*)$/.test(text);

export function rawJobNumberOf({ source }: Ticket): string {
  return source instanceof RawMaterialTransaction ? (source.rawJobNumber?.trim() ?? '') : '';
}

/** Returns what the supplier's own system says was sold. 0 if it does not say so in numbers. */
export function unitsSoldOf({ source }: Ticket): number {
  const units = source instanceof RawMaterialTransaction ? source.rawData?.units_sold : undefined;
  return Number.parseFloat(String(units).replaceAll(/,(?=\d{3})/g, '')) || 0;
}

/** Groups tickets by the supplier's job number, whole numbers first. Tickets without a job number are left out. */
export function groupByRawJobNumber(tickets: readonly Ticket[]): RawJobGroup[] {
  const groups = new Map<string, RawJobGroup>();

  for (const ticket of tickets) {
    const rawJobNumber = rawJobNumberOf(ticket);
    if (!rawJobNumber) continue;

    const group = groups.get(rawJobNumber) ?? { rawJobNumber, tickets: [], materials: [] };
    groups.set(rawJobNumber, group);
    group.tickets.push(ticket);
    addMaterial(group.materials, ticket);
  }

  return [...groups.values()].toSorted(({ rawJobNumber: one }, { rawJobNumber: other }) =>
    isWhole(one) && isWhole(other)
      ? Number(one) - Number(other)
      : Number(isWhole(other)) - Number(isWhole(one)),
  );
}

/** Adds a ticket's material to the group. A material from two sites is listed once, with the first site. */
function addMaterial(materials: GroupMaterial[], ticket: Ticket): void {
  const { materialTypeId, materialSiteId } = ticket;
  if (!materialTypeId) return;

  const quantity = unitsSoldOf(ticket);
  const listed = materials.find((material) => material.materialTypeId === materialTypeId);
  // Without rounding, 14.36 and 10.63 tons would add up to 24.990000000000002.
  if (listed) listed.quantity = roundTo(listed.quantity + quantity, 4);
  else materials.push({ materialTypeId, materialSiteId, quantity });
}
