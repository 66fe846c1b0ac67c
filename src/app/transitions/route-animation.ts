import { both, type Swap } from '@ui/motion/swap-animations';

export interface RouteAnimation {
  page: Swap;
  /** The animation of the page's header, which moves separately. */
  header?: Swap;
}

const FORWARD_HEADER: Swap = { old: ['fadeOutDown', 100], new: ['fadeToDown', 300] };
const BACKWARD_HEADER: Swap = { old: ['fadeOutTop', 100], new: ['fadeToTop', 300] };

const FIRST_PAGES: Record<string, RouteAnimation> = {
  browse: { page: both('fadeToTop', 300) },
  about: { page: both('fadeToTop', 300) },
  now: { page: both('fadeToTop', 500), header: both('fade', 500) },
};

/** From these lists, the way to the list of branches counts as forward, although that list is no deeper. */
const BEFORE_BRANCHES = ['browse.truckers', 'browse.material-suppliers', 'browse.customers'];

/** Chooses the animation: going deeper moves forward, and going up moves back. Narrow screens slide, and wide ones fade. */
export function routeAnimation(
  fromName: string | undefined,
  toName: string,
  isNarrow: boolean,
): RouteAnimation | undefined {
  const to = withoutIndex(toName);
  if (fromName === undefined) return FIRST_PAGES[to];

  const from = withoutIndex(fromName);
  const isLateral = to === 'browse.branches' && BEFORE_BRANCHES.includes(from);
  const descent = isLateral ? 1 : to.split('.').length - from.split('.').length;
  const slide = descent > 0 ? 'toLeft' : 'toRight';

  return {
    page: both(isNarrow && descent !== 0 ? slide : 'fade', 200),
    header: descent < 0 ? BACKWARD_HEADER : FORWARD_HEADER,
  };
}

function withoutIndex(name: string): string {
  return name.replace(/\.index$/, '');
}
