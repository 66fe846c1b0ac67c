import type { RecordOf } from '@core/store/record-types';
import { isListed } from '@data/loading/record-list';
import { groupToMap } from '@lib/lists/group-by';
import { without } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { lineageOf } from './lineage';

type CostItem = RecordOf<'project-phase-cost-item'>;
type Resource = RecordOf<'project-resource-classification'>;

export interface CostItemGroup {
  id: string;
  name: string;
  /** All cost items of the group, including those in `groups`. */
  costItems: readonly CostItem[];
  groups: readonly CostItemGroup[];
}

/** A line of a table: the heading of a group, or a cost item. */
export type CostItemLine = { key: string; depth: number } & (
  | { group: CostItemGroup; costItem?: undefined }
  | { costItem: CostItem; group?: undefined }
);

/** Whether a cost item uses a resource. If the resource is at the top of the tree, all resources beneath it count, too. */
export function isOfResource(item: CostItem, resource: Maybe<Resource>): boolean {
  if (!resource) return true;

  return resource.isUltimateResourceClassification
    ? item.ultimateResourceClassification === resource
    : item.projectResourceClassification === resource;
}

/** Groups cost items for a table: first by the topmost cost classification, then by the tree of their resources. */
export function costItemLines(costItems: readonly CostItem[]): CostItemLine[] {
  const byRoot = groupToMap(costItems.filter(isListed), (item) => item.ultimateProjectCostClassification);

  return [...byRoot].flatMap(([root, items]) => {
    const group = {
      id: root?.id ?? '',
      name: root?.name ?? 'Other',
      costItems: items,
      groups: groupsOf(uniq(compact(items.map((item) => item.ultimateResourceClassification))), items),
    };

    return linesOf(group, 0, '');
  });
}

function groupsOf(resources: readonly Resource[], among: readonly CostItem[]): CostItemGroup[] {
  return resources.map((resource) => {
    const costItems = among.filter((item) => item.resourceClassificationIds.includes(resource.id));
    const beneath = without(
      uniq(compact(costItems.map((item) => item.projectResourceClassification))),
      resource,
    );

    // Leaves out the resources that lie beneath another one in this list. They belong to that one's group.
    const nearest = beneath.filter(
      (each) => !lineageOf(each.parent).some((above) => beneath.includes(above)),
    );

    return { id: resource.id, name: resource.name ?? '', costItems, groups: groupsOf(nearest, costItems) };
  });
}

function linesOf(group: CostItemGroup, depth: number, path: string): CostItemLine[] {
  const itemLines = (items: readonly CostItem[], at: number) =>
    items.map((costItem) => ({ key: costItem.id, depth: at, costItem }));

  if (depth > 0 && group.costItems.length === 1) return itemLines(group.costItems, depth);

  const key = `${path}/${group.id}`;
  const ungrouped = group.costItems.filter((item) =>
    group.groups.every(({ costItems }) => !costItems.includes(item)),
  );

  return [
    { key, depth, group },
    ...group.groups.flatMap((within) => linesOf(within, depth + 1, key)),
    ...itemLines(ungrouped, depth + 1),
  ];
}
