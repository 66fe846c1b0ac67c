import { dayOf, type Day } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { uniqBy } from '@lib/lists/uniq';
import { sumBy } from '@lib/numbers/statistics';
import { compact, type Maybe } from '@lib/values/presence';
import { type MixComponent, withPercentages } from '@records/materials/mix';
import { getQuantityForSite } from '../mix-designs/quantity-for-site';

export interface MixedTicket {
  readonly id: string;
  readonly status: Maybe<string>;
  readonly tons: number;
  readonly transactionAt: Maybe<Date>;
  readonly jobSiteName: Maybe<string>;
  readonly materialSiteName: Maybe<string>;
  readonly materialSite: Maybe<{ readonly id: string }>;
  readonly materialTypeId: Maybe<string>;
  readonly materialMixDesign: Maybe<{ readonly id: string; readonly mix: readonly MixComponent[] }>;
}

/** A raw material, with the tickets of the mixes that contain it. */
export class RawMaterial<Ticket extends MixedTicket = MixedTicket> {
  constructor(
    readonly materialTypeId: string,
    readonly tickets: readonly Ticket[],
  ) {}

  get acceptedTickets(): Ticket[] {
    return this.tickets.filter(({ status }) => status === 'accepted');
  }

  get acceptedQuantity(): number {
    return sumBy(this.acceptedTickets, (ticket) => this.quantityOf(ticket));
  }

  get unacceptedQuantity(): number {
    return sumBy(this.tickets, (ticket) => this.quantityOf(ticket)) - this.acceptedQuantity;
  }

  get mixDesigns(): NonNullable<Ticket['materialMixDesign']>[] {
    return uniqBy(compact(this.tickets.map((ticket) => ticket.materialMixDesign)), 'id');
  }

  quantityOf(ticket: Ticket): number {
    const component = withPercentages(ticket.materialMixDesign?.mix ?? []).find(
      (each) => each.materialTypeId === this.materialTypeId,
    );
    return ticket.tons * (component?.percentage ?? 0);
  }

  quantityForSite(siteId: string): number {
    return getQuantityForSite(this.tickets, this.materialTypeId, siteId);
  }

  quantityForDay(day: Day, zone: Zone): number {
    const ofDay = this.tickets.filter(
      ({ transactionAt }) => transactionAt && dayOf(transactionAt, zone) === day,
    );
    return sumBy(ofDay, (ticket) => this.quantityOf(ticket));
  }
}

/** Returns the raw materials of some tickets, in the order in which they first appear. */
export function rawMaterialsOf<Ticket extends MixedTicket>(
  tickets: readonly Ticket[],
): RawMaterial<Ticket>[] {
  const ticketsByType = new Map<string, Ticket[]>();

  for (const ticket of tickets) {
    const typeIds = new Set(ticket.materialMixDesign?.mix.map(({ materialTypeId }) => materialTypeId));
    for (const id of typeIds) {
      const ofType = ticketsByType.get(id);
      if (ofType) ofType.push(ticket);
      else ticketsByType.set(id, [ticket]);
    }
  }

  return [...ticketsByType].map(([id, ofType]) => new RawMaterial(id, ofType));
}

interface TicketChoice {
  materialTypeIds: readonly string[];
  hidesInterplantHauls: boolean;
}

/**
 * Returns the tickets that match the user's choice. If a job site has the same name as the plant, the haul only moves material
 * between plants.
 */
export function chosenTickets<Ticket extends MixedTicket>(
  tickets: readonly Ticket[],
  { materialTypeIds, hidesInterplantHauls }: TicketChoice,
): Ticket[] {
  return tickets.filter(
    (ticket) =>
      (materialTypeIds.length === 0 || materialTypeIds.includes(ticket.materialTypeId ?? '')) &&
      (!hidesInterplantHauls || ticket.jobSiteName !== ticket.materialSiteName),
  );
}
