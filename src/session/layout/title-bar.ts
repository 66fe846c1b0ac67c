import { tracked } from '@core/reactive/tracked';
import type { Behaviour } from '@core/router/behaviour';
import type { LinkTarget } from '@core/router/link-target';
import type { RouteName } from '@core/router/route-name';
import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { RouteSettings } from './route-settings';

export interface TitleLevel {
  label: string;
  /** The name of the level's record. Give it if the title has only a number or a kind. */
  name?: string;
  link: LinkTarget & { to: RouteName };
}

type TitleSource = () => string | null | undefined;

/** The texts of the title bar. Each route names its level. */
export class TitleBar extends Service {
  /**
   * A text before the title of the browser's tab, such as "2 NEW", so that the user notices it from another tab. The code that
   * sets it must also clear it.
   */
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
    return this.trail.at(-1)?.label ?? '';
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
