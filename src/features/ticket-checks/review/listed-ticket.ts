import type { Seen } from '@data/persistence/recheck';
import { joinDistinct } from '@lib/text/join';
import {
  UserSourcedRawTicket,
  type UserSourcedTicket,
} from '@records/user-sourced-tickets/user-sourced-ticket';

export const TICKET_TYPE = 'user-sourced-material-transaction.material-transaction';

export const shiftOf = ({ trip }: Seen<UserSourcedTicket>) => trip?.tenderJobScheduleShift;
export const jobShiftOf = (ticket: Seen<UserSourcedTicket>) => shiftOf(ticket)?.jobScheduleShift;
export const jobOf = (ticket: Seen<UserSourcedTicket>) => jobShiftOf(ticket)?.job;

export function equipmentOf(ticket: UserSourcedTicket): string {
  const jobShift = jobShiftOf(ticket);
  return joinDistinct(jobShift?.acceptedShiftTractorNumber, jobShift?.acceptedShiftTrailerNumber);
}

/** Returns the buyer's name in the supplier's own system. */
export const rawSalesCustomerOf = ({ source }: UserSourcedTicket) =>
  source instanceof UserSourcedRawTicket ? source.salesCustomerId : undefined;

export const isUserSourced = ({ sourceModelName }: UserSourcedTicket) =>
  sourceModelName?.split('.').includes('user') ?? false;

export const isForCustomer = (ticket: UserSourcedTicket, id: string) =>
  jobOf(ticket)?.customerId === id || ticket.salesCustomerId === id;
