import type { App } from '@core/services/app';
import { addToDay } from '@lib/dates/day';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import type { IconName } from '@ui/icons/icon-registry';

interface SearchKind {
  icon: IconName;
  /** The plural in "Find a…" and in "No … found". */
  plural: string;
  isSearchable: (user: SessionUser) => boolean;
  /** Whether the user may open records of this kind; without it, the users who may search for them. */
  isOpenTo?: (user: SessionUser) => boolean;
  /** The conditions that carry the typed text. */
  textFilter: (text: string) => object;
  /** The conditions that every search has. */
  filter?: (app: App) => object;
  include?: string;
  fields?: Record<string, string>;
  /** Loads one page of this size; without it, all pages. */
  limit?: number;
}

/** Whether the user may search for this kind. Members of a branch may find everything that works with it. */
const withAccess =
  (...kinds: ('Customer' | 'Trucker' | 'MaterialSupplier' | 'Developer')[]) =>
  (user: SessionUser) =>
    user.isAdmin ||
    user.membershipOptions.hasAccessToAnyBroker ||
    kinds.some((kind) => user.membershipOptions[`hasAccessToAny${kind}`]);

const today = (app: App) => app.use(NavHierarchy).today;

const monthsFromToday = (app: App, months: number) => addToDay(today(app), { months });

const companyName = (text: string) => ({ 'company-name': text });
const name = (text: string) => ({ name: text });
const q = (text: string) => ({ q: text });

const PHONE_NUMBER = /^\+?[\d\s().-]{7,}$/;

/** In the order in which the hits are listed. */
const SEARCH_KINDS = {
  broker: {
    icon: 'branch',
    plural: 'Branches',
    isSearchable: (user) => user.isAdmin,
    textFilter: companyName,
    limit: 5,
  },
  customer: {
    icon: 'customer',
    plural: 'Customers',
    isSearchable: withAccess('Customer'),
    textFilter: companyName,
    filter: () => ({ 'is-broker-active': true, 'is-active': true }),
    include: 'broker',
    limit: 5,
  },
  trucker: {
    icon: 'trucker',
    plural: 'Truckers',
    isSearchable: withAccess('Trucker'),
    textFilter: companyName,
    filter: () => ({ 'is-active': true, 'is-broker-active': true, 'is-managed': true }),
    include: 'broker',
    limit: 5,
  },
  project: {
    icon: 'project',
    plural: 'Projects',
    isSearchable: withAccess('Developer'),
    textFilter: q,
    filter: (app) => ({
      'is-active': true,
      'job-start-on-min': monthsFromToday(app, -3),
      'job-start-on-max': monthsFromToday(app, 3),
    }),
    include: 'broker',
  },
  user: {
    icon: 'user',
    plural: 'Users',
    isSearchable: withAccess(),
    textFilter: (text) => {
      if (PHONE_NUMBER.test(text)) return { mobile_number: text };
      return text.includes('@') ? { email_address_like: text } : { name: text };
    },
    limit: 5,
  },
  'trucker-shift-set': {
    icon: 'driver-day',
    plural: 'Driver Days',
    isSearchable: withAccess(),
    textFilter: (text) => ({ driver_name: text }),
    filter: (app) => ({ driver_day_on: today(app) }),
    include: 'broker,driver,trucker',
    limit: 5,
  },
  'job-production-plan': {
    icon: 'job-production-plan',
    plural: 'Job Production Plans',
    isSearchable: withAccess('Customer'),
    textFilter: q,
    filter: (app) => {
      const { isAdmin, userId } = app.use(SessionUser);
      return { 'start-on': today(app), ...(!isAdmin && { user_has_stake: userId }) };
    },
    include: 'customer,customer.broker',
    limit: 5,
  },
  'material-site': {
    icon: 'material-site',
    plural: 'Material Sites',
    isSearchable: withAccess('MaterialSupplier'),
    textFilter: name,
    filter: () => ({ 'is-broker-active': true, 'is-only-for-equipment-movement': false }),
    include: 'material-supplier,material-supplier.broker',
    fields: {
      'material-sites': 'name,material-supplier',
      'material-suppliers': 'broker,name',
      brokers: 'company-name',
    },
  },
  'material-transaction': {
    icon: 'material-transaction',
    plural: 'Tickets',
    // Left out of the general search, because only a ticket number finds a ticket.
    isSearchable: () => false,
    isOpenTo: withAccess('Trucker', 'MaterialSupplier'),
    textFilter: (text) => ({ 'ticket-number': text }),
    filter: () => ({ status: 'all' }),
    include: [
      'material-supplier',
      'material-supplier.broker',
      'trip.tender-job-schedule-shift.accepted-trucker',
      'trip.tender-job-schedule-shift.accepted-trucker.broker',
    ].join(','),
  },
  'material-type': {
    icon: 'material-type',
    plural: 'Material Types',
    isSearchable: withAccess('MaterialSupplier'),
    textFilter: q,
    filter: (app) => (app.use(SessionUser).isAdmin ? {} : { has_material_supplier: true }),
    include: 'material-supplier,material-supplier.broker',
    limit: 15,
  },
  'material-supplier': {
    icon: 'material-supplier',
    plural: 'Material Suppliers',
    isSearchable: withAccess('MaterialSupplier'),
    textFilter: name,
    filter: () => ({ 'is-active': true, 'is-broker-active': true }),
    include: 'broker',
    fields: { 'material-suppliers': 'broker,name', brokers: 'company-name' },
  },
  'material-mix-design': {
    icon: 'flask',
    plural: 'Mix Designs',
    // Left out of the general search, because only the id of a component finds a mix.
    isSearchable: () => false,
    isOpenTo: withAccess('MaterialSupplier'),
    textFilter: (text) => ({ 'mix-material-type-ids': text }),
    include: 'material-type',
  },
} as const satisfies Record<string, SearchKind>;

export type SearchKindName = keyof typeof SEARCH_KINDS;

export const SEARCH_KIND_NAMES = Object.keys(SEARCH_KINDS) as SearchKindName[];

export const searchKind = (kind: SearchKindName): SearchKind => SEARCH_KINDS[kind];

/** "a branch", "a material site" */
export const nounOf = (kind: SearchKindName): string =>
  `a ${kind === 'broker' ? 'branch' : kind.replaceAll('-', ' ')}`;

const MIN_WORD_LENGTH = 4;

/**
 * Reads a kind at the end of the text: "acme cust" asks for the customers called "acme". The ending must be a whole
 * word, or several, and fit one kind only.
 */
export function splitKind(
  kinds: readonly SearchKindName[],
  text: string,
): { kinds: readonly SearchKindName[]; text: string } {
  for (let start = text.length - MIN_WORD_LENGTH; start >= 0; start--) {
    if (start > 0 && text[start - 1] !== ' ') continue;

    const ending = text.slice(start).toLowerCase().replaceAll('-', '');
    const named = kinds.filter((kind) => kind.replaceAll('-', '').startsWith(ending));
    if (named.length === 1) return { kinds: named, text: text.slice(0, start) };
  }

  return { kinds, text };
}
