import type { Maybe } from '@lib/values/presence';

export const DEFAULT_CONTACTS = {
  operations: { relation: 'defaultOperationsContact', label: 'Are you an Owner/Operator?' },
  financial: { relation: 'defaultFinancialContact', label: 'Financial Contact' },
  dispatch: { relation: 'defaultDispatchContact', label: 'Dispatch Contact' },
} as const;

export type ContactType = keyof typeof DEFAULT_CONTACTS;

type ContactIds = { readonly id: string } & {
  readonly [Type in ContactType as `${(typeof DEFAULT_CONTACTS)[Type]['relation']}Id`]?: string | null;
};

/** Whether an organization, or a copy of one, names the user as that contact. */
export function isDefaultContact(
  organization: Maybe<ContactIds>,
  type: ContactType,
  userId: Maybe<string>,
): boolean {
  if (!organization || !userId) return false;

  return organization[`${DEFAULT_CONTACTS[type].relation}Id`] === userId;
}
