import { sortByDate } from '@lib/dates/compare-dates';
import { formatInZone } from '@lib/dates/format-in-zone';
import { startOfMinute, wholeMinutesBetween } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

/** The entry that stands for the delivery of the last load, which has no ticket after it. */
const CLOSING_CYCLE_ID = 'closing';

export interface HauledTicket {
  id: string;
  transactionAt: Date;
  materialType: Maybe<{ name: Maybe<string>; isAsphalt: boolean }>;
}

/** As much of a working shift as it takes to retrace its truck's day. */
export interface HauledShift {
  id: string;
  timeZoneId: Zone;
  endAt: Date;
  impliedStartAt: Date;
  impliedEndAt: Date;
  tickets: readonly HauledTicket[];
}

/** Measured over the whole fleet of the plan, in minutes. */
export interface TimeBetweenTransactions {
  /** By ticket id. */
  timesFromLastTransaction: Readonly<Record<string, number>>;
  minimumTimeBetweenTransactions: number;
}

/** The stretch of a truck's day that ends with a ticket. */
export interface TicketCycle {
  id: string;
  onTrip: number;
  transactionAt: Date | null;
  cycleTime: number;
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

  // Tickets that follow one another closely mean a queue at the plant; a long gap means that the trucks were held at the job.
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
