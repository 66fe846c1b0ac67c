import type { Maybe } from '@lib/values/presence';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { isForCustomer, jobOf, jobShiftOf, rawSalesCustomerOf, shiftOf } from '../listed-ticket';

const FOLDER = 'user-sourced-material-transaction';

/** The records by which the user can filter the loaded tickets. */
export const RECORD_CHOICES = {
  materialType: { label: 'Material type', type: `${FOLDER}.material-type`, shown: 'displayName' },
  materialSupplier: { label: 'Material supplier', type: `${FOLDER}.material-supplier`, shown: 'companyName' },
  materialSite: { label: 'Material site', type: `${FOLDER}.material-site`, shown: 'name' },
  customer: { label: 'Customer', type: `${FOLDER}.customer`, shown: 'companyName' },
  trucker: { label: 'Trucker', type: `${FOLDER}.trucker`, shown: 'companyName' },
  driver: { label: 'Driver', type: `${FOLDER}.user`, shown: 'name' },
  plan: { label: 'Plan', type: `${FOLDER}.job-production-plan`, shown: 'jobName' },
  jobSite: { label: 'Job site', type: `${FOLDER}.job-site`, shown: 'name' },
} as const;

export type RecordChoiceKey = keyof typeof RECORD_CHOICES;
export type ChoiceKey = RecordChoiceKey | 'status' | 'salesCustomerId';
export type Choices = Partial<Record<ChoiceKey, string>>;

export const RECORD_CHOICE_KEYS = Object.keys(RECORD_CHOICES) as RecordChoiceKey[];

const allows = (chosen: Maybe<string>, value: Maybe<string>) => !chosen || chosen === value;

/** Whether a ticket passes the user's choices. With `doNotFilter`, only its material site, customers and plan are compared. */
export function passesChoices(
  ticket: UserSourcedTicket,
  choices: Choices,
  { doNotFilter = false }: { doNotFilter?: boolean } = {},
): boolean {
  const isOfParties =
    (!choices.customer || isForCustomer(ticket, choices.customer)) &&
    allows(choices.salesCustomerId, rawSalesCustomerOf(ticket)) &&
    allows(choices.materialSite, ticket.materialSiteId) &&
    allows(choices.plan, jobOf(ticket)?.jobProductionPlanId);
  if (!isOfParties || doNotFilter) return isOfParties;

  return (
    allows(choices.materialType, ticket.materialTypeId) &&
    allows(choices.materialSupplier, ticket.materialSite?.materialSupplierId) &&
    allows(choices.trucker, shiftOf(ticket)?.acceptedTruckerId) &&
    allows(choices.driver, jobShiftOf(ticket)?.acceptedDriverId) &&
    allows(choices.status, ticket.status) &&
    allows(choices.jobSite, ticket.trip?.jobSite?.id)
  );
}
