import type { RecordOf } from '@core/store/record-types';
import { addDays, dayOf, firstDayOf } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { zoneOf } from '@records/zones/zone-of';

export type LineItem = RecordOf<'time-sheet-line-item'>;

interface Option {
  id: string;
  label: string;
}

interface Grouping {
  title: string;
  blankLabel: string;
  /** The groups that a line item is in. */
  optionsOf: (item: LineItem) => Option[];
}

function projectOf({ timeSheet }: LineItem): Maybe<RecordOf<'project'>> {
  return timeSheet?.subject?.isA('crew-requirement') ? timeSheet.subject.jobProductionPlan?.project : null;
}

function byDate(title: string, labelOf: (day: string) => string): Grouping {
  return {
    title,
    blankLabel: 'no date',
    optionsOf({ timeSheet }) {
      const label = timeSheet?.startAt && labelOf(dayOf(timeSheet.startAt, zoneOf(timeSheet)));

      return label ? [{ id: label, label }] : [];
    },
  };
}

export const GROUPINGS = {
  resources: {
    title: 'Resource',
    blankLabel: 'no resource',
    optionsOf({ timeSheet }) {
      const resource = timeSheet?.subjectResource;
      const externalId =
        resource && 'externalId' in resource ? resource.externalId : timeSheet?.meta.external_employee_id;

      return resource
        ? [{ id: resource.clientId, label: joinPresent([timeSheet.subjectName, externalId], ' - ') }]
        : [];
    },
  },
  projects: {
    title: 'Project',
    blankLabel: 'no project',
    optionsOf(item) {
      const project = projectOf(item);

      return project ? [{ id: project.id, label: joinPresent([project.number, project.name], ' | ') }] : [];
    },
  },
  month: byDate('Month', (day) => formatDay(day, 'MMM YYYY')),
  week: byDate('Week', (day) => `${firstDayOf('week', day)} - ${addDays(firstDayOf('week', day), 6)}`),
  day: byDate('Day', (day) => day),
  costCode: {
    title: 'Cost Code',
    blankLabel: 'no cost code',
    optionsOf: ({ costCode }) => (costCode ? [{ id: costCode.id, label: costCode.label }] : []),
  },
  revenueItem: {
    title: 'Revenue Item',
    blankLabel: 'no revenue item',
    optionsOf: (item) =>
      projectOf(item)?.revenueItems.map(({ id, description }) => ({ id, label: description ?? '' })) ?? [],
  },
} satisfies Record<string, Grouping>;

export type GroupKey = keyof typeof GROUPINGS;

export interface LineItemGroup extends Option {
  lineItems: LineItem[];
}

/** Groups the lines in the order in which their values first occur. Lines without a value are a group of their own. */
export function groupLineItems(lineItems: readonly LineItem[], key: GroupKey): LineItemGroup[] {
  const { optionsOf, blankLabel }: Grouping = GROUPINGS[key];
  const groups = new Map<string, LineItemGroup>();

  for (const item of lineItems) {
    const options = optionsOf(item);

    for (const { id, label } of options.length > 0 ? options : [{ id: 'none', label: '' }]) {
      const group = groups.get(id) ?? { id, label: label || blankLabel, lineItems: [] };

      group.lineItems.push(item);
      groups.set(id, group);
    }
  }

  return [...groups.values()];
}
