/** Returns the animations of the old and the new content, which play at the same time. */
function swap(oldEnd: string, newStart: string, newOpacity = 0, oldOpacity = 0) {
  return {
    old: { translate: ['0 0', oldEnd], opacity: [1, oldOpacity] },
    new: { translate: [newStart, '0 0'], opacity: [newOpacity, 1] },
  };
}

const SWAPS = {
  fade: swap('0 0', '0 0'),
  toLeft: swap('-100% 0', '100% 0', 1, 1),
  toRight: swap('100% 0', '-100% 0', 1, 1),
  fadeOutDown: swap('0 10px', '0 -10px'),
  fadeOutTop: swap('0 -10px', '0 10px', 0.7),
  fadeToDown: swap('0 -5px', '0 -10px', 0.8),
  fadeToLeft: swap('-10px 0', '10px 0'),
  fadeToRight: swap('10px 0', '-10px 0'),
  fadeToTop: swap('0 -10px', '0 10px'),
};

export type SwapSide = 'old' | 'new';

/** An animation and its duration in milliseconds. */
export type Motion = readonly [animation: keyof typeof SWAPS, duration: number];

export type Swap = Record<SwapSide, Motion>;

export function both(...motion: Motion): Swap {
  return { old: motion, new: motion };
}

export function playSwap(element: Element, swap: Swap, side: SwapSide, pseudoElement?: string): Animation {
  const [animation, duration] = swap[side];
  const fill = side === 'old' ? 'forwards' : 'none';

  return element.animate(SWAPS[animation][side], { duration, easing: 'ease-in-out', fill, pseudoElement });
}
