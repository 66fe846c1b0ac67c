import type { Maybe } from '@lib/values/presence';

export const DEFAULT_CONTACTS = {
  operations: { relation: 'defaultOperationsContact', label: 'Are you an Owner/Operator?' },
  financial: { relation: 'defaultFinancialContact', label: 'Financial Contact' },
  dispatch: { relation: 'defaultDispatchContact', label: 'Dispatch Contact' },
} as const;

export type ContactType = keyof typeof DEFAULT_CONTACTS;

/** Whether an organization, or a copy of one, names the user as that contact. */
export function isDefaultContact(
  organization: Maybe<object>,
  type: ContactType,
  userId: Maybe<string>,
): boolean {
  if (!organization || !userId) return false;

  return Reflect.get(organization, `${DEFAULT_CONTACTS[type].relation}Id`) === userId;
}
