import { groupToMap } from '@lib/lists/group-by';
import { splitCommaList } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { humanize } from '@lib/text/casing';
import { compact, type Maybe } from '@lib/values/presence';
import type { ReportIncident } from '@records/incidents/report/report-incidents';
import type { Option } from '@ui/selects/option';

type Choice = Option<string>;

interface Facet {
  label: string;
  choicesOf: (incident: ReportIncident) => Maybe<Choice>[];
  /** If true, choosing all values still hides incidents that have none. */
  isStrict?: boolean;
}

const choice = (id: Maybe<string>, name: Maybe<string>) =>
  id ? { value: id, label: name ?? 'Unnamed' } : null;

/** The filters of a loaded list. They offer the people and things of its incidents. */
export const FACETS = {
  createdById: {
    label: 'Created By',
    choicesOf: ({ createdById, createdBy }) => [choice(createdById, createdBy?.name) ?? choice('Bot', 'Bot')],
  },
  assigneeId: {
    label: 'Assignee',
    choicesOf: ({ assigneeId, assignee }) => [choice(assigneeId, assignee?.name) ?? choice('None', 'None')],
  },
  driverId: {
    label: 'Driver',
    choicesOf: ({ driverId, tenderJobScheduleShift: shift }) => [
      choice(driverId, shift?.sellerOperationsContact?.name),
    ],
  },
  truckerId: {
    label: 'Trucker',
    choicesOf: ({ truckerId, tenderJobScheduleShift: shift }) => [
      choice(truckerId, shift?.acceptedTrucker?.companyName),
    ],
  },
  developerId: {
    label: 'Developer',
    choicesOf: ({ developerId, jobProductionPlan: plan }) => [choice(developerId, plan?.developer?.name)],
    isStrict: true,
  },
  incidentTagId: {
    label: 'Tag',
    choicesOf: ({ incidentTags }) => incidentTags.map(({ id, name }) => choice(id, name)),
    isStrict: true,
  },
} satisfies Record<string, Facet>;

export type FacetName = keyof typeof FACETS;

/** The values of the filters, as in the address: ids, separated by commas. */
export type Narrowing = Readonly<Record<FacetName | 'organizationId' | 'organizationType', string>>;

export function facetOptions(name: FacetName, incidents: readonly ReportIncident[]): Choice[] {
  const facet: Facet = FACETS[name];

  return sortBy(uniqBy(compact(incidents.flatMap(facet.choicesOf)), 'value'), 'label');
}

export function narrowIncidents(incidents: readonly ReportIncident[], chosen: Narrowing): ReportIncident[] {
  const tests = (Object.keys(FACETS) as FacetName[]).flatMap((name) => {
    const facet: Facet = FACETS[name];
    const ids = splitCommaList(chosen[name]);
    if (ids.length === 0) return [];

    const options = facetOptions(name, incidents);
    const hasAll = options.length > 0 && options.every(({ value }) => ids.includes(value));
    if (hasAll && !facet.isStrict) return [];

    return [
      (incident: ReportIncident) =>
        facet.choicesOf(incident).some((each) => each && ids.includes(each.value)),
    ];
  });

  return incidents.filter((incident) => isAbout(incident, chosen) && tests.every((test) => test(incident)));
}

function isAbout(incident: ReportIncident, { organizationType: type, organizationId }: Narrowing): boolean {
  const ids = splitCommaList(organizationId);
  if (!type || ids.length === 0) return true;

  return (
    (incident.organizationType === type && ids.includes(incident.organizationId ?? '')) ||
    (incident.subjectType === type && ids.includes(incident.subject?.id ?? ''))
  );
}

/** Returns the subjects of the incidents by type, with values such as "customer|1". A plan or a shift also adds its customer. */
export function subjectOptions(incidents: readonly ReportIncident[]): Choice[] {
  const subjects = compact(incidents.flatMap(({ subject, customer }) => [subject, customer]));

  const options = [...groupToMap(subjects, (subject) => subject.recordSchema.resource)]
    .filter(([type]) => type !== 'job-production-plan' && type !== 'tender-job-schedule-shift')
    .flatMap(([type, group]) =>
      uniqBy(group, 'id').map(({ id, asSubject }) => ({
        value: `${type}|${id}`,
        label: asSubject.name ?? 'Unnamed',
        group: type === 'broker' ? 'Branch' : humanize(type),
      })),
    );

  return sortBy(options, 'group', 'label');
}
