/** The rows of one response. `hasNextPage` is set where the response itself shows that more may follow. */
export type Page<Item> = readonly Item[] & { readonly hasNextPage?: boolean };

/** A list as a page. The mark is hidden, so that the list still equals one without it. */
export function pageOf<Item>(
  items: Item[],
  hasNextPage: boolean,
): Item[] & { readonly hasNextPage: boolean } {
  return Object.defineProperty(items, 'hasNextPage', { value: hasNextPage }) as Item[] & {
    readonly hasNextPage: boolean;
  };
}

/** A server may send fewer rows than it was asked for, so a short page is the last only if it names no next one. */
export function mayHaveMore(page: Page<unknown>, limit: number): boolean {
  return page.length > 0 && (page.length === limit || page.hasNextPage === true);
}

/** Servers cap their pages at this many rows or more. */
export const SMALLEST_PAGE_CAP = 10;

/** Whether a server may have sent less than there is, even one that names no next page. */
export function mayBeCut(page: Page<unknown>): boolean {
  return page.length >= SMALLEST_PAGE_CAP || page.hasNextPage === true;
}
