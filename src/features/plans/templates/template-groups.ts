import type { Day } from '@lib/dates/day';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { containsText } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';
import type { TemplatePlan } from './records/template-list';

export const GROUPINGS = {
  customer: { label: 'Customer', nameOf: (template: TemplatePlan) => template.customer?.companyName },
  material: { label: 'Material', nameOf: (template: TemplatePlan) => template.materialNames },
  planner: { label: 'Planner', nameOf: (template: TemplatePlan) => template.planner?.name },
};

export type GroupingKey = keyof typeof GROUPINGS;

export interface TemplateGroup {
  groupName: string;
  /** The templates of the group, including those of its subgroups. */
  templates: readonly TemplatePlan[];
  groups: readonly TemplateGroup[];
}

export function isGroupingKey(key: string): key is GroupingKey {
  return Object.hasOwn(GROUPINGS, key);
}

interface Span {
  templateStartOnMin: Maybe<Day>;
  templateStartOnMax: Maybe<Day>;
}

/**
 * Returns true if the template is meant for these days. A template with a first and a last day must lie wholly within them. If
 * it has only one of the two, an overlap is enough.
 */
export function isMeantFor(
  { templateStartOnMin: min, templateStartOnMax: max }: Span,
  startOn: Day,
  endOn: Day,
) {
  if (!startOn || !endOn) return true;
  if (min && max) return min >= startOn && max <= endOn;

  return (!min || min <= endOn) && (!max || max >= startOn);
}

export function isValidForQuery(template: TemplatePlan, query: string): boolean {
  const groupNames = Object.values(GROUPINGS).map(({ nameOf }) => nameOf(template));

  return containsText([template.label, template.jobNumber, template.summary, ...groupNames].join(' '), query);
}

export function buildGroups(
  templates: readonly TemplatePlan[],
  [key, ...rest]: readonly GroupingKey[],
): TemplateGroup[] {
  if (!key) return [];

  const { label, nameOf } = GROUPINGS[key];
  const byName = groupToMap(templates, (template) => nameOf(template) || `No ${label.toLowerCase()}`);

  return sortBy(
    [...byName].map(([groupName, members]) => ({
      groupName,
      templates: members,
      groups: buildGroups(members, rest),
    })),
    'groupName',
  );
}
