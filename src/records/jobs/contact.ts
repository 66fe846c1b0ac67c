import type { Maybe } from '@lib/values/presence';

/** A person to call about a job or a plan. */
export interface Contact {
  /** The contact's roles, such as "Planner" or "Foreman". */
  readonly contact_type?: string | null;
  readonly name?: string | null;
  readonly user_id?: number | string | null;
  readonly mobile_number?: string | null;
}

export function getForemenFromContacts(contacts: Maybe<readonly Contact[]>): Contact[] {
  return (contacts ?? []).filter((contact) => contact.contact_type?.split(' ').includes('Foreman'));
}
