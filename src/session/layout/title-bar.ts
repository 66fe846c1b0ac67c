import { tracked } from '@core/reactive/tracked';
import type { Behaviour } from '@core/router/behaviour';
import type { LinkTarget, NavigationOptions } from '@core/router/link-target';
import type { RouteName } from '@core/router/route-name';
import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { RouteSettings } from './route-settings';

/** What a screen may say to the title bar, through `SetTitleBar`. */
export interface TitleBarProperties {
  title?: string;
  backLabel?: string;
  backRouteName?: RouteName;
  actionLabel?: string;
  actionIcon?: string;
  /** The action runs `actionMethod`, or leads to this route. */
  actionRouteName?: RouteName;
  actionRouteArgs?: NavigationOptions['params'];
  actionMethod?: () => void;
  isActionRunning?: boolean;
  /** The page holds unsaved changes. */
  hasDirtyAttributes?: boolean;
  suppressEvents?: boolean;
}

export interface TitleLevel {
  label: string;
  /** What the level's record is called, where its title gives only a number or a kind. */
  name?: string;
  link: LinkTarget & { to: RouteName };
}

type TitleSource = () => string | null | undefined;

/** What the one title bar says. Routes name their levels; a screen may add to that or overrule it. */
export class TitleBar extends Service {
  @tracked accessor properties: TitleBarProperties = {};

  /** Leads the browser tab's title, to be noticed from another tab: "2 NEW". Whoever sets it takes it back. */
  @tracked accessor tabNotice: string | null = null;

  readonly routeTitles = new RouteSettings<TitleSource>(this.use(Router));
  readonly routeNames = new RouteSettings<TitleSource>(this.use(Router));

  /** The titled levels of the current address, from the top down. */
  get trail(): TitleLevel[] {
    return this.use(Router).activeSlots.flatMap(({ node, route }) => {
      const label = this.routeTitles.of(route)?.() ?? node.title;
      const name = this.routeNames.of(route)?.() ?? undefined;
      return label ? [{ label, name, link: { to: node.name } }] : [];
    });
  }

  get title(): string {
    return this.properties.title ?? this.trail.at(-1)?.label ?? '';
  }

  /** Replaces all that the last screen said. */
  resetProperties(properties: TitleBarProperties = {}): void {
    this.properties = properties;
  }
}

/**
 * Names the route's level in the title bar and the browser's tab. A function is followed as its record loads.
 * Where a title is "Membership #6", `name` says in the breadcrumbs whose it is.
 */
export function pageTitle(title: string | TitleSource, name?: TitleSource): Behaviour {
  const source = typeof title === 'string' ? () => title : title;

  return {
    activate(route) {
      const { routeTitles, routeNames } = route.use(TitleBar);
      routeTitles.set(route, source);
      if (name) routeNames.set(route, name);
    },
  };
}
