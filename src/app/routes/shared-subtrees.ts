export function under(parent: string, names: readonly string[]): string[] {
  return names.map((name) => `${parent}.${name}`);
}

const CERTIFICATION_REQUIREMENTS = under('certification-requirements', ['new', 'show.edit']);

export const CERTIFICATIONS = [
  ...under('certification-types', ['new', 'search', 'show.edit']),
  ...CERTIFICATION_REQUIREMENTS,
];

export function rateAgreements({ hasCohorts }: { hasCohorts: boolean }): string[] {
  return under('rate-agreements', [
    'new',
    'show.clone',
    'show.edit.destroy',
    ...under('show.rates', ['new', 'show.edit.destroy']),
    ...under('show.driver-day-time-card-constraints', ['new', 'show.edit.destroy']),
    ...(hasCohorts ? under('service-type-unit-of-measure-cohorts', ['new', 'show.edit']) : []),
  ]);
}

const PROJECT_PAGES = [
  ...CERTIFICATION_REQUIREMENTS,
  'action-items',
  'activity',
  'cost-item-checksum',
  'crew-time-sheets-report',
  'driver-movement-segments-report',
  'estimate-sets',
  'estimate-variance',
  'info',
  'job-history',
  'margin-matrix',
  'material-summary',
  'phases.show.revenue-items.show.actual.show',
  'phases.show.revenue-items.show.cost-items.show.actual.show',
  'plans',
  'profit-estimates',
  'project-labor-classifications',
  'project-trailer-classifications',
  'resources',
  'revenue-item-checksum',
  'revenue-item-planning',
  'revenue-item-summary',
  'revenue-items.show',
  'subscribers',
  'today',
  'vantrel',
];

export function projects(kind: 'branch' | 'customer' | 'developer'): string[] {
  return under('projects', [
    ...under('show', PROJECT_PAGES),
    ...(kind === 'customer' ? [] : ['new', 'show.edit']),
    ...(kind === 'branch' ? ['action-items'] : []),
  ]);
}
