import type { Maybe } from '@lib/values/presence';

// Both functions sort records, as well as the entries of `effectiveEstimates`.

interface RevenueItem {
  readonly externalDeveloperRevenueItemId?: Maybe<string>;
  readonly description?: Maybe<string>;
  readonly project_revenue_item_external_developer_revenue_item_id?: Maybe<string>;
  readonly project_revenue_item_name?: Maybe<string>;
}

interface PhaseRevenueItem {
  readonly projectPhase?: Maybe<{ sequenceIndex: Maybe<number>; name: Maybe<string> }>;
  readonly projectRevenueItem?: Maybe<{ externalDeveloperRevenueItemId: Maybe<string>; name: string }>;
  readonly project_phase_sequence_index?: Maybe<number>;
  readonly project_phase_name?: Maybe<string>;
}

/** Sorts revenue items by the developer's number (1.2, 1.10, 1.a, 2), and then by name. */
export function sortProjectRevenueItems<Item extends RevenueItem>(items: Maybe<readonly Item[]>): Item[] {
  const partsOf = (item: Item) =>
    (
      item.externalDeveloperRevenueItemId ||
      item.project_revenue_item_external_developer_revenue_item_id ||
      ''
    )
      .split('.')
      .map((part) => (Number.isNaN(Number(part)) ? part : Number(part)));
  const nameOf = (item: Item) => item.description || item.project_revenue_item_name || '';

  return sortByParts(items, partsOf, nameOf);
}

/** Sorts by phase, and then by revenue item. Phases without a place in the sequence come last. */
export function sortProjectPhaseRevenueItems<Item extends PhaseRevenueItem>(
  items: Maybe<readonly Item[]>,
): Item[] {
  const keysOf = (item: Item) => [
    item.projectPhase?.sequenceIndex ??
      item.project_phase_sequence_index ??
      item.projectPhase?.name ??
      item.project_phase_name ??
      '',
    item.projectRevenueItem?.externalDeveloperRevenueItemId || item.projectRevenueItem?.name || '',
  ];

  return sortByParts(items, keysOf);
}

type Part = number | string;

/** Works out each item's parts only once, because a sort compares each item many times. */
function sortByParts<Item>(
  items: Maybe<readonly Item[]>,
  partsOf: (item: Item) => readonly Part[],
  nameOf: (item: Item) => string = () => '',
): Item[] {
  return (items ?? [])
    .map((item) => ({ item, parts: partsOf(item), name: nameOf(item) }))
    .toSorted((a, b) => compareParts(a.parts, b.parts) || a.name.localeCompare(b.name))
    .map(({ item }) => item);
}

/** Compares part by part. Numbers come before texts, and 1.2 comes before 1.2.1. */
function compareParts(one: readonly Part[], other: readonly Part[]): number {
  for (const [index, a] of one.entries()) {
    const b = other[index];
    if (b === undefined) break;

    if (typeof a !== typeof b) return typeof a === 'number' ? -1 : 1;

    const order = typeof a === 'number' ? a - Number(b) : a.localeCompare(String(b));
    if (order !== 0) return order;
  }

  return one.length - other.length;
}
