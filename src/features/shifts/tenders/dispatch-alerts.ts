import { type Day, dayOf } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { zoneOf, type Placed } from '@records/zones/zone-of';

// These functions find what needs the dispatcher's attention. Each board has its own light copies, so the functions take only the fields
// that they read.

type Flagged<Name extends string> = Record<Name, Maybe<boolean>>;

type DatedTender = Placed & {
  status: Maybe<string>;
  startAt: Maybe<Date>;
};

export const getAssignedShifts = <Shift extends Flagged<'hasDriver'>>(shifts: readonly Shift[]) =>
  shifts.filter(({ hasDriver }) => hasDriver);

export const getUnAssignedDriverShifts = <Shift extends Flagged<'hasDriver'>>(shifts: readonly Shift[]) =>
  shifts.filter(({ hasDriver }) => !hasDriver);

export const getUnAssignedTrailerShifts = <Shift extends Flagged<'hasTrailer'>>(shifts: readonly Shift[]) =>
  shifts.filter(({ hasTrailer }) => !hasTrailer);

export const getDriverRefusals = <Shift extends Flagged<'hasRefusals'>>(shifts: readonly Shift[]) =>
  shifts.filter(({ hasRefusals }) => hasRefusals);

export function getUnAcknowledgedShifts<
  Shift extends Flagged<'hasAcknowledgement'> & {
    acceptedTrucker: Maybe<Flagged<'manageDriverAssignmentAcknowledgement'>>;
  },
>(shifts: readonly Shift[]): Shift[] {
  return shifts.filter(
    (shift) => !shift.hasAcknowledgement && shift.acceptedTrucker?.manageDriverAssignmentAcknowledgement,
  );
}

export function getAssignedMoreThanADayAgo<Shift extends { sellerOperationsContactAssignedAt: Maybe<Date> }>(
  shifts: readonly Shift[],
  now: Date,
): Shift[] {
  return shifts.filter(({ sellerOperationsContactAssignedAt: at }) => at && at <= addHours(now, -24));
}

export function getOfferedTenders<Tender extends DatedTender>(
  tenders: readonly Tender[],
  day: Day,
): Tender[] {
  return tenders.filter((tender) => tender.status === 'offered' && startsOn(tender, day));
}

/** Returns the tenders of one day. Pass only rejected ones. */
export function getRejectedTenders<Tender extends DatedTender>(
  tenders: readonly Tender[],
  day: Day,
): Tender[] {
  return tenders.filter((tender) => startsOn(tender, day));
}

function startsOn(tender: DatedTender, day: Day): boolean {
  return !!tender.startAt && dayOf(tender.startAt, zoneOf(tender)) === day;
}
