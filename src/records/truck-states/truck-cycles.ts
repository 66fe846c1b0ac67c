import { sortByDate } from '@lib/dates/compare-dates';
import { formatInZone } from '@lib/dates/format-in-zone';
import { startOfMinute, wholeMinutesBetween } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

/** The id of the last cycle. It has no ticket, because it ends with the delivery of the last load. */
const CLOSING_CYCLE_ID = 'closing';

export interface HauledTicket {
  id: string;
  transactionAt: Date;
  materialType: Maybe<{ name: Maybe<string>; isAsphalt: boolean }>;
}

/** The part of a working shift that is needed to work out what its truck did. */
export interface HauledShift {
  id: string;
  timeZoneId: Zone;
  endAt: Date;
  impliedStartAt: Date;
  impliedEndAt: Date;
  tickets: readonly HauledTicket[];
}

/** The minutes between the tickets of all trucks on the plan. */
export interface TimeBetweenTransactions {
  /** The minutes since the previous ticket of any truck. The keys are ids of tickets. */
  timesFromLastTransaction: Readonly<Record<string, number>>;
  minimumTimeBetweenTransactions: number;
}

/** The part of a truck's day that ends with a ticket. */
export interface TicketCycle {
  id: string;
  onTrip: number;
  transactionAt: Date | null;
  cycleTime: number;
  /** The minutes since the previous ticket of any truck. For the last cycle, the minutes to the end of the shift. */
  timeFromPreviousTransaction: number | undefined;
  isWaitingAtJobSite: boolean;
  isWaitingAtMaterialSite: boolean;
  materialType: HauledTicket['materialType'];
}

export function truckCyclesOf(
  shift: HauledShift,
  { timesFromLastTransaction, minimumTimeBetweenTransactions }: TimeBetweenTransactions,
): { cycles: TicketCycle[]; checkInAt: Date; warnings: string[] } {
  const tickets = sortByDate(shift.tickets, 'transactionAt');
  const [first, last] = [tickets[0], tickets.at(-1)];
  if (!first || !last) {
    return {
      cycles: [],
      checkInAt: shift.impliedStartAt,
      warnings: [`No transactions for shift #${shift.id}`],
    };
  }

  const firstAt = startOfMinute(first.transactionAt);
  const isEarly = firstAt < shift.impliedStartAt;
  const checkInAt = isEarly ? firstAt : shift.impliedStartAt;
  const format = (at: Date) => formatInZone(at, 'D H:mm z', shift.timeZoneId);
  const warnings = isEarly
    ? [
        `Shift #${shift.id}: Transaction at ${format(firstAt)} is before the checkin time: ${format(shift.impliedStartAt)}`,
      ]
    : [];

  // If the tickets follow each other quickly, the trucks wait at the plant. If there is a long gap, they wait at the job site.
  const usualGap = 2 * minimumTimeBetweenTransactions;

  const cycles = tickets.map(({ id, transactionAt, materialType }, onTrip): TicketCycle => {
    const gap = timesFromLastTransaction[id];
    const previous = tickets[onTrip - 1];
    const at = startOfMinute(transactionAt);

    return {
      id,
      onTrip,
      materialType,
      transactionAt: at,
      cycleTime: wholeMinutesBetween(previous ? startOfMinute(previous.transactionAt) : checkInAt, at),
      timeFromPreviousTransaction: gap,
      isWaitingAtJobSite: gap !== undefined && gap > usualGap,
      isWaitingAtMaterialSite: gap !== undefined && gap < usualGap,
    };
  });

  if (last.materialType?.isAsphalt) {
    cycles.push({
      id: CLOSING_CYCLE_ID,
      onTrip: cycles.length,
      materialType: last.materialType,
      transactionAt: null,
      cycleTime: 0,
      timeFromPreviousTransaction: wholeMinutesBetween(startOfMinute(last.transactionAt), shift.endAt),
      isWaitingAtJobSite: true,
      isWaitingAtMaterialSite: false,
    });
  }

  return { cycles, checkInAt, warnings };
}
