import type { LinkTarget, QueryValue } from '@core/router/link-target';
import type { Params } from '@core/router/route-name';
import type { SessionUser } from '@session/user/session-user';
import type { IconName } from '@ui/icons/icon-registry';
import type { ListedTitle } from './listed-pages';
import type { ScopeName } from './scopes';

/** In the order in which they are shown. The blank one comes first and has no heading. */
export const PAGE_GROUPS = [
  '',
  'Most Used',
  'Planning',
  'Activity',
  'Billing',
  'Management',
  'Options',
  'Reports',
  'Directory',
  'Administration',
  'Reference',
  'Other',
] as const;

export type PageGroup = (typeof PAGE_GROUPS)[number];

export const REPORT_HEADINGS = ['Production', 'Trucking', 'Cost', 'Time', 'Safety'] as const;

declare module '@core/router/tree/mount' {
  interface SidebarEntry {
    /** The route's own title unless given. */
    title?: string;
    /** Not needed for a title of `listed-pages.ts`, nor with `beside` or `reportHeading`. */
    group?: Exclude<PageGroup, 'Most Used'>;
    /** For a hidden page: the listed one that links to it, and whose group it shares. */
    beside?: ListedTitle;
    /** For a report: where the Overview and the monitor's index list it. */
    reportHeading?: (typeof REPORT_HEADINGS)[number];
    icon?: IconName;
    /** Entries with an order come first in their group. The others are sorted by title. */
    order?: number;
    /** Whether this is a main page of its organization. Lists of organizations link to the main pages. */
    isMain?: boolean;
    shouldRender?: (sessionUser: SessionUser, params: Params) => boolean;
    /** For a route that lies outside the scope that lists it, such as the users under "admin". */
    scope?: ScopeName;
    query?: (params: NonNullable<LinkTarget['params']>) => Record<string, QueryValue>;
    /** Keeps the users' favourites through a change of title. */
    key?: string;
    /** More words with which a search finds the page. */
    altTitles?: readonly string[];
    /** Left out of its group in the sidebar. For a branch, customer or trucker, `listed-pages.ts` decides this. */
    isHidden?: boolean;
    /** A small badge, shown until a day ("YYYY-MM-DD") has passed. */
    inlineLabel?: { label: string; expiresAfter: string };
  }
}
