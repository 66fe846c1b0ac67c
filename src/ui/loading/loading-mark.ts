/** Matches what tells the user that a part of the page is still loading. */
export const LOADING_MARK = ':is(.animate-spin[aria-label], [aria-busy="true"], [data-loading])';
