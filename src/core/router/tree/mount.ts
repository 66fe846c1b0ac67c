import type { FullRouteName, RouteName } from '../route-name';

/**
 * Loads a module that exports one `routeView`, one `Route` class or one plain component. It may
 * also return one of these directly.
 */
export type ScreenLoader = () => Promise<object>;

/** The rights that a page can require. The router knows none itself: `@session/rights/rights` declares them. */
export interface RightRegistry {}

export type RightName = keyof RightRegistry;

/** A route's entry in the sidebar. `@features/shell/page-catalog/sidebar-entry` declares its other fields. */
export interface SidebarEntry {
  /**
   * A user with any of these rights sees the entry. They also guard its page and the routes beneath it, unless `admits` is given.
   */
  rights?: readonly RightName[];
}

export interface Attachment {
  /** Shows at exactly this address, and not around the route's children. */
  page?: ScreenLoader;
  /** Shows around the page and all children. Its view places them with `<Outlet />`. */
  layout?: ScreenLoader;
  /** Opens another route in place of a page, with the same ids and query. */
  redirect?: RouteName;
  /** A user with any of these rights may open this page and the routes beneath it. A route beneath it can declare its own. */
  admits?: readonly RightName[] | 'everybody';
  /** Opens for users without the right. The start page by default. */
  fallbackRoute?: FullRouteName;
  title?: string;
  /** The route's part of the address, if it is neither the route's name nor the usual id of a `show` route. */
  path?: string;
  /** Lists the route in the sidebar, among the pages of its organization. */
  sidebar?: SidebarEntry | readonly SidebarEntry[];
}

export interface Mount {
  attachments: readonly (readonly [name: string, attachment: Attachment])[];
}

/**
 * Adds screens to the route tree, under one or several parents (`''` is the top). Names that are missing in the tree are created.
 * A loader without options is a page.
 */
export function mount(
  parents: string | readonly string[],
  entries: Record<string, ScreenLoader | Attachment>,
): Mount {
  const attachments = [parents].flat().flatMap((parent) =>
    Object.entries(entries).map(([name, entry]) => {
      const fullName = parent ? `${parent}.${name}` : name;
      return [fullName, typeof entry === 'function' ? { page: entry } : entry] as const;
    }),
  );

  return { attachments };
}

/** The index page of a layout that needs none, such as a list that opens its records in a drawer. */
export const emptyPage: ScreenLoader = () => Promise.resolve(() => null);
