import type { RecordOf } from '@core/store/record-types';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import type { Option } from '@ui/selects/option';
import type { OptionKind } from './plan-selections';

export type FilterInfo = RecordOf<'job-production-plan-model-filter-info'>;

type Pair = readonly [value: Maybe<string | number>, label?: Maybe<string>];

interface Source {
  /** The server's filters that have these options. Each has a suffix for its ids, because the ids of two types may overlap. */
  readonly filters: Readonly<Record<string, string>>;
  readonly pairsOf: (plan: SummaryPlan) => readonly Pair[];
}

const SOURCES: Record<OptionKind, Source> = {
  customers: {
    filters: { customer: '' },
    pairsOf: (plan) => [[plan.customerId, plan.customer?.companyName]],
  },
  businessUnits: {
    filters: { business_unit: '' },
    pairsOf: (plan) => [[plan.businessUnitId, plan.businessUnit?.companyName]],
  },
  planners: { filters: { planner: '' }, pairsOf: (plan) => [[plan.plannerId, plan.planner?.name]] },
  projectManagers: {
    filters: { project_manager: '' },
    pairsOf: (plan) => [[plan.projectManagerId, plan.projectManager?.name]],
  },
  trailerClassifications: {
    filters: { trailer_classification: '' },
    pairsOf: (plan) =>
      plan.jobProductionPlanTrailerClassifications.map((link) => [
        link.trailerClassificationId,
        link.trailerClassification?.name,
      ]),
  },
  sites: {
    filters: { job_site: '-J', material_site: '-M' },
    pairsOf: (plan) => plan.sites.map((site) => [site.uniqSiteId, site.name]),
  },
  materialTypes: {
    filters: { ultimate_material_types: '' },
    pairsOf: (plan) => plan.materialTypes.map((type) => [type.baseQualifiedName]),
  },
};

export const FILTER_KEYS = Object.values(SOURCES).flatMap(({ filters }) => Object.keys(filters));

export function namesOptionsOf(kind: OptionKind, info: FilterInfo | null): boolean {
  return Object.keys(SOURCES[kind].filters).every((filter) => info?.pairsOf(filter));
}

/** Returns the options of a filter, as the server has named them. Until then, it takes those of the loaded plans. */
export function optionsOf(
  kind: OptionKind,
  info: FilterInfo | null,
  plans: () => readonly SummaryPlan[],
): Option<string>[] {
  const { filters, pairsOf } = SOURCES[kind];
  const listed = Object.entries(filters).map(([filter, suffix]) =>
    info?.pairsOf(filter)?.map(([id, label]): Pair => [`${id}${suffix}`, label]),
  );
  const pairs = listed.every((each) => each !== undefined) ? listed.flat() : plans().flatMap(pairsOf);
  const options = pairs.flatMap(([value, label]) =>
    value ? { value: String(value), label: label ?? String(value) } : [],
  );

  return sortBy(uniqBy(options, 'value'), 'label');
}

/** Returns the plan's own values of this kind, such as the ids of its materials. */
export function valuesOf(kind: OptionKind, plan: SummaryPlan): string[] {
  if (kind === 'trailerClassifications') return plan.trailerClassificationIds;

  return SOURCES[kind].pairsOf(plan).flatMap(([value]) => (value ? String(value) : []));
}
