/** How long a slide can stay, in seconds. */
export const SLIDESHOW_TIMEOUTS: readonly number[] = [5, 10, 15, 20, 30, 60, 120, 300];
