/** How many seconds a slide can stay. */
export const SLIDESHOW_TIMEOUTS: readonly number[] = [5, 10, 15, 20, 30, 60, 120, 300];
