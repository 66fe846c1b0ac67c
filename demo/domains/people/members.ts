import type { Row, Values } from '@demo/database/row';

export const TITLES = { driver: 'Driver', planner: 'Planner', foreman: 'Foreman' } as const;

export function membershipsOf(organization: Row): Row[] {
  return organization.db.where('memberships', { organization });
}

/** An organization's people, in the order in which they joined; with `title`, only those who have it. */
export function membersOf(organization: Row, title?: string): Row[] {
  return membershipsOf(organization)
    .filter((membership) => !title || membership.text('title') === title)
    .flatMap((membership) => membership.many('user'));
}

export const driversOf = (trucker: Row) => membersOf(trucker, TITLES.driver);
export const plannersOf = (customer: Row) => membersOf(customer, TITLES.planner);
export const foremenOf = (customer: Row) => membersOf(customer, TITLES.foreman);

/** Returns the organization itself if it is a branch, and otherwise its branch. */
export function branchOf(organization: Row): Row | undefined {
  return organization.is('brokers') ? organization : organization.one('broker');
}

export function addMember(organization: Row, user: Row, values: Values = {}): Row {
  const type = organization.type.replace(/s$/, '-memberships');
  return organization.db.add(type, { organization, user, broker: branchOf(organization), ...values });
}

/**
 * Returns the id, name and role of each person who can be put on the organization's work: its members and, for a branch, the
 * administrators who look after it.
 */
export function teamMemberOptionsOf(organization: Row): string[][] {
  const members = membershipsOf(organization).flatMap((membership) =>
    membership
      .many('user')
      .map((user) => [user.id, user.text('name'), user.flag('is-admin') ? 'admin' : membership.text('kind')]),
  );
  if (!organization.is('brokers')) return members;

  const administrators = organization.db.where('users', { 'is-admin': true });
  return [...members, ...administrators.map((user) => [user.id, user.text('name'), 'admin'])];
}
