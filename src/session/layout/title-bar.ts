import { tracked } from '@core/reactive/tracked';
import type { Behaviour } from '@core/router/behaviour';
import type { LinkTarget, NavigationOptions } from '@core/router/link-target';
import type { RouteName } from '@core/router/route-name';
import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { RouteSettings } from './route-settings';

/** The parts of the title bar that a screen can set, with `SetTitleBar`. */
export interface TitleBarProperties {
  title?: string;
  backLabel?: string;
  backRouteName?: RouteName;
  actionLabel?: string;
  actionIcon?: string;
  /** The route that the action opens, if it does not run `actionMethod`. */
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
  /** The name of the level's record. Give it if the title has only a number or a kind. */
  name?: string;
  link: LinkTarget & { to: RouteName };
}

type TitleSource = () => string | null | undefined;

/** The texts of the title bar. Routes name their levels, and a screen can add to them or replace them. */
export class TitleBar extends Service {
  @tracked accessor properties: TitleBarProperties = {};

  /**
   * A text before the title of the browser's tab, such as "2 NEW", so that the user notices it from another tab. The code that
   * sets it must also clear it.
   */
  @tracked accessor tabNotice: string | null = null;

  /** Whether the screen shows itself as it will be printed. `resetProperties` keeps this and `isHidingPrintGuide`. */
  @tracked accessor isPrintMode = false;
  /** Whether the screen leaves out its advice on printing. */
  @tracked accessor isHidingPrintGuide = false;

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

  /** Replaces all texts that the last screen has set. */
  resetProperties(properties: TitleBarProperties = {}): void {
    this.properties = properties;
  }
}

/**
 * Names the route's level in the title bar and in the browser's tab. If you pass a function, the title changes as the record
 * loads. If the title is only "Membership #6", `name` is the text for the breadcrumbs.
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
