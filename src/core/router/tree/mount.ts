import type { FullRouteName, RouteName } from '../route-name';

/**
 * Returns a module that exports one `routeView`, one `Route` class or one plain component,
 * or returns that thing itself.
 */
export type ScreenLoader = () => Promise<object>;

/** The rights that a page can require. `@session/rights/rights` declares them, since the router knows none. */
export interface RightRegistry {}

export type RightName = keyof RightRegistry;

/** A route's entry in the sidebar. `@features/shell/page-catalog/sidebar-entry` declares its other fields. */
export interface SidebarEntry {
  /** Any one of these lets a user see the entry. They guard its page too, and what lies beneath, unless `admits` says otherwise. */
  rights?: readonly RightName[];
}

export interface Attachment {
  /** Shown at this very address, and never around its children. */
  page?: ScreenLoader;
  /** Stays active around the page and all children, which its view (if it has one) places with `<Outlet />`. */
  layout?: ScreenLoader;
  /** In place of a page: forwards to another route, with the same ids and query. */
  redirect?: RouteName;
  /** Any one of these rights opens the page and what lies beneath it. The nearest declaration holds. */
  admits?: readonly RightName[] | 'everybody';
  /** Opens for users without the right. By default, the start page. */
  fallbackRoute?: FullRouteName;
  title?: string;
  /** The route's part of the address, where that is neither its name nor the usual id of a `show`. */
  path?: string;
  /** Lists the route among the pages of the organization that it lies under. */
  sidebar?: SidebarEntry | readonly SidebarEntry[];
}

export interface Mount {
  attachments: readonly (readonly [name: string, attachment: Attachment])[];
}

/**
 * Attaches screens to names under one or several parents (`''` is the top of the tree), adding
 * the names that the tree lacks. A bare loader is a page.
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

/** The page of a layout that is complete by itself, such as a list that opens its children in a drawer. */
export const emptyPage: ScreenLoader = () => Promise.resolve(() => null);
