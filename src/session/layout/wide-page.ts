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

/** For a table or a board that needs the sidebar's room too. */
export const widePage = (): Behaviour => withoutSidebar(1900);

export const extraWidePage = (): Behaviour => withoutSidebar(4000);
