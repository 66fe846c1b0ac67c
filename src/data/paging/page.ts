/** The rows of one response. `hasNextPage` is set if the response itself tells that more may follow. */
export type Page<Item> = readonly Item[] & { readonly hasNextPage?: boolean };

/** Marks a list as a page. The mark is not enumerable, so tests can compare the result with a plain list. */
export function pageOf<Item>(
  items: Item[],
  hasNextPage: boolean,
): Item[] & { readonly hasNextPage: boolean } {
  return Object.defineProperty(items, 'hasNextPage', { value: hasNextPage }) as Item[] & {
    readonly hasNextPage: boolean;
  };
}

/**
 * Whether another page may follow. A server may send fewer rows than it was asked for, so a short page can still name a next one.
 */
export function mayHaveMore(page: Page<unknown>, limit: number): boolean {
  return page.length > 0 && (page.length === limit || page.hasNextPage === true);
}

/** Servers may limit their pages, but never to fewer rows than this. */
export const SMALLEST_PAGE_CAP = 10;

/** Whether the server may have limited this response. It need not name a next page. */
export function mayBeCut(page: Page<unknown>): boolean {
  return page.length >= SMALLEST_PAGE_CAP || page.hasNextPage === true;
}
