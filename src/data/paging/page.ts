/** The rows of one answer. `hasNextPage` is set where the answer itself shows that more may follow. */
export type Page<Item> = readonly Item[] & { readonly hasNextPage?: boolean };

/** A server may send fewer rows than it was asked for, so a short page is the last only if it names no next one. */
export function mayHaveMore(page: Page<unknown>, limit: number): boolean {
  return page.length > 0 && (page.length === limit || page.hasNextPage === true);
}
