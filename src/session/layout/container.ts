import { tracked } from '@core/reactive/tracked';
import type { Behaviour } from '@core/router/behaviour';
import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { RouteSettings } from './route-settings';

const DEFAULT_MAX_WIDTH = 1560;
const FULL_WIDTH = 3000;

/** How much of the window the page may take. */
export class Container extends Service {
  /** The page fills the screen, without the frame. */
  @tracked accessor isFullScreenMode = false;
  @tracked accessor isTabBarVisible = true;

  readonly routeWidths = new RouteSettings<number>(this.use(Router));

  /** The width that the deepest active route asks for, in pixels. */
  get maxWidth(): number {
    return this.routeWidths.deepest ?? DEFAULT_MAX_WIDTH;
  }

  goFullScreen(): void {
    this.isFullScreenMode = true;
  }

  resetFullScreen(): void {
    this.isFullScreenMode = false;
  }

  setTabBarVisibility(isVisible: boolean): void {
    this.isTabBarVisible = isVisible;
  }
}

/** Lets the page grow to a width while the route is active. */
export function maxWidth(pixels: number): Behaviour {
  return { activate: (route) => route.use(Container).routeWidths.set(route, pixels) };
}

export function fullWidth(): Behaviour {
  return maxWidth(FULL_WIDTH);
}
