import { tracked } from '@core/reactive/tracked';
import type { Behaviour } from '@core/router/behaviour';
import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { LocalSettings } from '@platform/storage/local-settings';
import { RouteSettings } from './route-settings';

const COLLAPSED_SETTING = 'isSidebarCollapsed';

/** Whether the sidebar shows. What it lists follows from the address: see `PageCatalog`. */
export class Sidebar extends Service {
  /** Whether the drawer is open, which is the sidebar of a narrow screen. */
  @tracked accessor isDrawerOpen = false;
  /** The user has opened the sidebar on a screen that hides it. */
  @tracked accessor isShownAnyway = false;
  /** How often the user has pressed the entry of the open page. Each time, its views start anew, and load what they show. */
  @tracked accessor reopenCount = 0;

  readonly hidingRoutes = new RouteSettings<true>(this.use(Router));
  readonly leadingRoutes = new RouteSettings<true>(this.use(Router));

  /** Whether the sidebar stands beside the page, on a wide screen. */
  get isVisible(): boolean {
    if (this.hidingRoutes.deepest) return this.isShownAnyway;

    return !this.use(LocalSettings).isOn(null, COLLAPSED_SETTING);
  }

  /** Which pane the user needs most: the page ("detail"), or the sidebar beside it. */
  get mainContainer(): 'sidebar' | 'detail' {
    return this.leadingRoutes.deepest ? 'sidebar' : 'detail';
  }

  readonly toggle = (): void => {
    if (this.hidingRoutes.deepest) this.isShownAnyway = !this.isShownAnyway;
    else this.use(LocalSettings).toggleSetting(null, COLLAPSED_SETTING);
  };
}

/** Gives the sidebar's room to the route's screens, for boards and maps. */
export function hideSidebar(): Behaviour {
  return {
    activate(route) {
      const sidebar = route.use(Sidebar);

      sidebar.hidingRoutes.set(route, true);
      sidebar.isShownAnyway = false;
    },
  };
}

/** Makes the sidebar the main container, for the first page of an organization. From there, users go on to another page. */
export function sidebarLeads(): Behaviour {
  return { activate: (route) => route.use(Sidebar).leadingRoutes.set(route, true) };
}
