import { hoursBetween, type Instant } from '../dates/instant';
import { groupToMap } from '../lists/group-by';
import type { Numeric } from '../numbers/parse-number';
import { mean, sumBy } from '../numbers/statistics';
import type { Maybe } from '../values/presence';

/** No total counts tickets with these statuses. */
const INVALIDATED_STATUSES: readonly string[] = ['invalidated'];

const UNDELIVERED_STATUSES: readonly string[] = [...INVALIDATED_STATUSES, 'abandoned', 'denied', 'rejected'];

/**
 * A value that was read from a ticket's photo comes as a list: first the value, and at this place how certain it is (0 to 100).
 */
export const CONFIDENCE_INDEX = 2;
export const MIN_VERIFIED_CONFIDENCE = 80;

const SHIFT_WINDOW_HOURS = { before: 2, after: 14 };

export interface CountableTicket {
  isVoided: Maybe<boolean>;
  status: Maybe<string>;
}

interface Quantity {
  quantity?: Maybe<Numeric>;
  unitOfMeasure?: Maybe<{ name?: Maybe<string> }>;
}

interface TicketWithQuantities {
  status?: Maybe<string>;
  materialUnitOfMeasureQuantities?: Maybe<readonly Quantity[]>;
}

interface TicketOnTrip {
  transactionAt?: Maybe<Instant>;
  trip?: Maybe<{ tenderJobScheduleShift?: Maybe<{ startAt?: Maybe<Instant> }> }>;
}

export function isInvalidatedStatus(status: Maybe<string>): boolean {
  return INVALIDATED_STATUSES.includes(status ?? '');
}

/** Whether a ticket counts as a hauled load. False if it was voided, invalidated or rejected. */
export function isCountedTicket({ isVoided, status }: CountableTicket): boolean {
  return !isVoided && !UNDELIVERED_STATUSES.includes(status ?? '');
}

export function countedLoads<Ticket extends CountableTicket>(tickets: readonly Ticket[]): Ticket[] {
  return tickets.filter(isCountedTicket);
}

/** Returns the mean tons of some loads. Loads whose tons are not known yet do not count. */
export function averageLoad(loads: readonly { tons: number }[]): number | null {
  return mean(loads.map(({ tons }) => tons).filter((tons) => tons > 0));
}

/** Returns loads with the same number as another load from the same site. Probably somebody entered one paper ticket twice. */
export function loadsOfSameNumber<
  Ticket extends CountableTicket & { ticketNumber: Maybe<string>; materialSiteId: Maybe<string> },
>(tickets: readonly Ticket[]): ReadonlySet<Ticket> {
  const numbered = countedLoads(tickets).filter(({ ticketNumber }) => ticketNumber);
  const groups = groupToMap(numbered, (ticket) => `${ticket.materialSiteId ?? ''} ${ticket.ticketNumber}`);

  return new Set([...groups.values()].filter(({ length }) => length > 1).flat());
}

/** Use this for figures whose label says "accepted". */
export function isAcceptedLoad({ isVoided, status }: CountableTicket): boolean {
  return !isVoided && status === 'accepted';
}

export function acceptedLoads<Ticket extends CountableTicket>(tickets: readonly Ticket[]): Ticket[] {
  return tickets.filter(isAcceptedLoad);
}

export function quantityIn(unitName: string, quantities: readonly Quantity[]): number {
  return sumBy(
    quantities.filter(({ unitOfMeasure }) => unitOfMeasure?.name === unitName),
    'quantity',
  );
}

/** Returns the tons among a ticket's quantities. Works for the full record and for its light copies. */
export function tonsOf(quantities: readonly Quantity[]): number {
  return quantityIn('Ton', quantities);
}

/** Returns the quantity that lists show for a ticket: its tons or, if nobody weighed the load, the quantity in another unit. */
export function listedQuantity<Q extends Quantity>(quantities: readonly Q[]): Q | undefined {
  return quantities.find((quantity) => tonsOf([quantity])) ?? quantities[0];
}

export function unitOfMeasureQuantityTotal(
  tickets: readonly TicketWithQuantities[],
  unitName: string,
): number {
  const quantities = tickets
    .filter((ticket) => !isInvalidatedStatus(ticket.status))
    .flatMap((ticket) => ticket.materialUnitOfMeasureQuantities ?? []);

  return quantityIn(unitName, quantities);
}

export function isVerifiedConfidence(
  match: Maybe<readonly unknown[]>,
  threshold = MIN_VERIFIED_CONFIDENCE,
): boolean {
  return Number(match?.[CONFIDENCE_INDEX]) > threshold;
}

/** Whether a ticket's time is plausible for a shift. Undefined if one of the times is missing. */
export function isInShiftWindow(
  transactionAt: Maybe<Instant>,
  shiftStartAt: Maybe<Instant>,
): boolean | undefined {
  if (!transactionAt || !shiftStartAt) return undefined;

  const hours = hoursBetween(shiftStartAt, transactionAt);
  return hours >= -SHIFT_WINDOW_HOURS.before && hours <= SHIFT_WINDOW_HOURS.after;
}

export function isTicketInShiftWindow(ticket: TicketOnTrip): boolean | undefined {
  return isInShiftWindow(ticket.transactionAt, ticket.trip?.tenderJobScheduleShift?.startAt);
}
