import type { Run } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import type { Maybe } from '@lib/values/presence';
import type { Organization } from '@records/organizations/organization';

export const DEFAULT_CONTACTS = {
  operations: { relation: 'defaultOperationsContact', label: 'Are you an Owner/Operator?' },
  financial: { relation: 'defaultFinancialContact', label: 'Financial Contact' },
  dispatch: { relation: 'defaultDispatchContact', label: 'Dispatch Contact' },
} as const;

export type ContactType = keyof typeof DEFAULT_CONTACTS;

type ContactIds = { readonly id: string } & {
  readonly [Type in ContactType as `${(typeof DEFAULT_CONTACTS)[Type]['relation']}Id`]?: string | null;
};

/** Returns true if the user is the organization's default contact of that type. `organization` can be a light copy. */
export function isDefaultContact(
  organization: Maybe<ContactIds>,
  type: ContactType,
  userId: Maybe<string>,
): boolean {
  if (!organization || !userId) return false;

  return organization[`${DEFAULT_CONTACTS[type].relation}Id`] === userId;
}

/** Loads the default contacts. Without this, `isDefaultContact` may not know their ids. */
export function loadDefaultContacts(organization: Organization): Run<unknown> {
  return all([
    organization.load('defaultOperationsContact'),
    organization.load('defaultFinancialContact'),
    organization.isA('broker') ? organization.load('defaultDispatchContact') : undefined,
    organization.isA('customer') ? organization.load('defaultDispatchContact') : undefined,
  ]);
}
