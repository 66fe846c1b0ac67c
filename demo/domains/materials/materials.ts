import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';

/** Returns the names from the base type down. Stops if a type is its own ancestor. */
function pathOf(type: Row | undefined): string[] {
  const chain = new Set<Row>();
  for (let next = type; next && !chain.has(next); next = next.one('parent-material-type')) chain.add(next);

  return [...chain].map((link) => link.text('name')).toReversed();
}

/** Whether the instant lies within the period. The period's first and last moments do not count. */
function liesWithin(instant: string, period: Row): boolean {
  const at = Date.parse(instant);

  return Date.parse(period.text('start-at')) < at && at < Date.parse(period.text('end-at'));
}

export const materialTypes = resource('material-types', {
  required: ['name'],
  computed: {
    'fully-qualified-name': (type) => pathOf(type).join(':'),
    'qualified-name': (type) => pathOf(type).join(':'),
    'parent-qualified-name': (type) => pathOf(type.one('parent-material-type')).join(':') || null,
    'base-qualified-name': (type) => pathOf(type)[0],
    'is-generic': (type) => !type.one('material-supplier'),
  },
  filters: {
    broker: (type, { names }) =>
      !type.one('material-supplier') || names(type.one('material-supplier.broker')),
    'for-material-suppliers': (type, { names }) =>
      !type.one('material-supplier') || names(type.one('material-supplier')),
    'material-sites': (type, { names }) =>
      names([...type.many('supply-material-sites'), ...type.many('dump-material-sites')]),
    'is-available-at': (type, { text }) =>
      !type.db
        .where('material-type-unavailabilities', { 'material-type': type })
        .some((period) => liesWithin(text, period)),
    'has-material-supplier': (type, { isTrue }) => Boolean(type.one('material-supplier')) === isTrue,
  },
  meta: {
    can_delete: (type) =>
      type.many('material-sub-types').length === 0 &&
      !type.db.where('job-production-plan-material-types', { 'material-type': type }).length,
  },
  onCreate(type) {
    if (!type.text('display-name')) type.set({ 'display-name': type.text('name') });
  },
});

export const materialTypeUnavailabilities = resource('material-type-unavailabilities', {
  required: ['material-type', 'start-at'],
  /** Refuses a period that would leave a plan without its material. */
  validate(period) {
    const planIds = period.db
      .where('job-production-plan-material-types', { 'material-type': period.one('material-type') })
      .map((material) => material.one('job-production-plan'))
      .filter(
        (plan) =>
          plan &&
          ['editing', 'submitted', 'approved'].includes(plan.text('status')) &&
          liesWithin(plan.text('start-at'), period),
      )
      .map((plan) => Number(plan?.id));
    if (planIds.length === 0) return;

    const data = JSON.stringify({ overlapping_job_production_plan_ids: [...new Set(planIds)] });
    throw invalid(`This material is planned on those days. | ${data}`);
  },
});

export const materialSites = resource('material-sites', {
  required: ['name', 'material-supplier'],
  filters: { broker: 'material-supplier.broker' },
  computed: {
    'active-children': activeChildrenOf,
    'active-child': (site) => activeChildrenOf(site).find((child) => child.flag('is-productive')) ?? null,
  },
});

function activeChildrenOf(site: Row): Row[] {
  return site.many('children').filter((child) => child.text('operating-status') === 'active');
}

export const materialSuppliers = resource('material-suppliers', {
  required: ['name', 'broker'],
  computed: {
    'company-name': (supplier) => supplier.text('name'),
    'can-delete': (supplier) => supplier.many('material-sites').length === 0,
  },
});
