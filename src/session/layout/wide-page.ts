import type { Behaviour } from '@core/router/behaviour';
import { maxWidth } from './container';
import { hideSidebar } from './sidebar';

function withoutSidebar(pixels: number): Behaviour {
  return {
    activate(route, transition) {
      hideSidebar().activate?.(route, transition);
      maxWidth(pixels).activate?.(route, transition);
    },
  };
}

/** Hides the sidebar and widens the page, for a table or a board. */
export const widePage = (): Behaviour => withoutSidebar(1900);

export const extraWidePage = (): Behaviour => withoutSidebar(4000);
