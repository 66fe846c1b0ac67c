/** The demo users. The key is the part of the e-mail address before "@example.com". */
export const DEMO_USERS = {
  admin: { id: 1, name: 'Avery Lindqvist', role: 'administrator' },
  planner: { id: 2, name: 'Paula Okafor', role: 'manager of branch 1' },
  customer: { id: 3, name: 'Carl Brennan', role: 'member of customer 1' },
  trucker: { id: 4, name: 'Teresa Maldonado', role: 'member of trucker 1' },
  driver: { id: 5, name: 'Dale Kowalczyk', role: 'driver for trucker 1' },
  supplier: { id: 6, name: 'Simone Achterberg', role: 'member of material supplier 1' },
  developer: { id: 7, name: 'Devin Raghavan', role: 'member of developer 1' },
  operations: { id: 8, name: 'Omar Whitlock', role: 'operations member of branch 1' },
  outsider: { id: 9, name: 'Olive Tanaka', role: 'no membership' },
} as const;

export type DemoUser = keyof typeof DEMO_USERS;

export function emailAddressOf(user: string): string {
  return user.includes('@') ? user : `${user}@example.com`;
}
