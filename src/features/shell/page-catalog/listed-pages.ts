import type { ScopeName } from './scopes';
import type { PageGroup } from './sidebar-entry';

const PLANNING = ['Plans', 'Planning Board', 'Lineups', 'Crew Board', 'Projects'] as const;

/**
 * Branches, customers and truckers have more pages than a sidebar holds. These titles are the ones that it lists, in this order.
 * Every other page of theirs is hidden.
 */
const LISTED_PAGES = {
  branch: {
    '': ['Overview'],
    Planning: PLANNING,
    Activity: [
      'Active Shifts',
      'Driver Day Status',
      'Driver Days',
      'Tickets Without a Shift',
      'Equipment Moves',
    ],
    Billing: ['Time Cards', 'Time Card Management', 'Time Sheets', 'Invoices', 'Invoice Batches'],
    Management: ['Action Items', 'Incidents', 'Meetings', 'Newsletters', 'Vantrel'],
    Reports: ['Monitor', 'Daily Cost'],
    Directory: ['Customers', 'Truckers', 'Material Suppliers', 'Developers', 'Equipment', 'Users'],
    Administration: ['Settings', 'Integrations', 'Admin Toolkit'],
  },
  customer: {
    '': ['Overview'],
    Planning: [...PLANNING, 'Crew Calendar'],
    Activity: ['Active Shifts', 'Shifts', 'Tenders', 'Tickets'],
    Billing: ['Time Card Management', 'Time Sheets', 'Invoices', 'Rate Agreements'],
    Management: ['Action Items', 'Incidents', 'Meetings'],
    Reports: ['Monitor', 'Daily Cost', 'Job Overview'],
    Directory: ['Job Sites', 'Truckers', 'Laborers', 'Equipment', 'Users'],
    Administration: ['Settings'],
  },
  trucker: {
    '': ['Overview', 'Dashboard'],
    Activity: [
      'Shift Management',
      'Tenders',
      'Active Shifts',
      'Shifts',
      'Driver Day Status',
      'Driver Days',
      'Tickets',
    ],
    Billing: ['Time Sheets', 'Invoices', 'Payments', 'Rate Agreements'],
    Management: ['Meetings', 'Newsletters', 'Open Door', 'Praises'],
    Reports: ['Monitor'],
    Directory: ['Users', 'Tractors', 'Trailers'],
    Administration: ['Certifications', 'Insurance', 'Settings'],
  },
} as const satisfies Tables;

type Tables = Partial<Record<ScopeName, Partial<Record<PageGroup, readonly string[]>>>>;

type TitlesIn<Table> = Table extends Record<string, readonly (infer Title)[]> ? Title : never;

export type ListedTitle = TitlesIn<(typeof LISTED_PAGES)[keyof typeof LISTED_PAGES]>;

/** Other scopes list all of their pages. */
export function listsOnlySome(scope: ScopeName): boolean {
  return scope in LISTED_PAGES;
}

/** Returns the group and the position that the table has for a title. If the table lacks the title, this returns undefined. */
export function listedPlaceOf(
  scope: ScopeName,
  title: string,
): { group: PageGroup; order: number } | undefined {
  const tables: Tables = LISTED_PAGES;

  for (const [group, titles] of Object.entries(tables[scope] ?? {})) {
    if (titles.includes(title)) return { group: group as PageGroup, order: titles.indexOf(title) };
  }

  return undefined;
}
