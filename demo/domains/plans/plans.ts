/*
 * Defines how plans behave on the server: what goes with them, what is computed when they are read
 * and what is settled when they are saved. The start site matters beyond its own field, because
 * the times in `plan-times` add a lead for loading and driving only if it is a material site.
 * Saving runs `settlePlan`, on creation and update alike.
 */
import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { sumBy } from '@lib/numbers/statistics';
import { contactsOf, keepZombieJob } from './jobs';
import { endOf, hoursOf, jobSiteStartOf, materialSiteStartOf, startOf, zoneOf } from './plan-times';
import { isHauledFromJob, segmentsOf } from './segments';

const MATERIAL_TYPES = 'job-production-plan-material-types.material-type';

export const plans = resource('job-production-plans', {
  required: ['customer'],
  dependents: [
    'job-production-plan-segments',
    'job-production-plan-material-types',
    'job-production-plan-material-sites',
    'job-production-plan-trailer-classifications',
    'job-production-plan-service-type-unit-of-measures',
    'job-production-plan-status-changes',
    'jobs',
  ],
  computed: {
    'good-enough-time-zone-id': zoneOf,
    'start-at': startOf,
    'job-site-start-at': jobSiteStartOf,
    'calculated-material-site-start-at': materialSiteStartOf,
    'end-at': endOf,
    'span-hours': hoursOf,
    'is-live': isLive,
    'start-site': startSiteOf,
    'planned-tons': plannedTonsOf,
    'color-hex': (plan) => plan.get('explicit-color-hex'),
    'has-color-hex': (plan) => !!plan.text('explicit-color-hex'),
    'material-type-ultimate-parent-qualified-names': (plan) =>
      [...new Set(plan.many(MATERIAL_TYPES).map((type) => type.text('base-qualified-name')))].join(','),
    'trailer-classifications': (plan) =>
      plan.many('job-production-plan-trailer-classifications.trailer-classification'),
    'material-sites': (plan) => plan.many('job-production-plan-material-sites.material-site'),
    contacts: contactsOf,
  },
  choosable: ['start-site'],
  meta: { contacts: contactsOf },
  defaults: { 'are-shifts-expecting-time-cards': true },
  onCreate: settlePlan,
  onUpdate: settlePlan,
});

export const planMaterials = resource('job-production-plan-material-types', {
  required: ['job-production-plan', 'material-type', 'quantity'],
  computed: {
    'display-name': (material) =>
      material.text('explicit-display-name') || material.one('material-type')?.text('display-name'),
  },
});

/** Sets the values that the server works out whenever a plan is saved. */
export function settlePlan(plan: Row): void {
  // The broker follows the customer at each save. `keepZombieJob` comes second, so it sees the new
  // broker and zone.
  plan.set({ broker: plan.one('customer.broker'), 'time-zone-id': zoneOf(plan) });
  keepZombieJob(plan);
}

function startSiteOf(plan: Row): Row | undefined {
  // The chosen start stays, even if its material site is taken off the plan. The client has to choose another.
  const [kind, id = ''] = plan.text('_start-site').split('|');
  // The choice is stored as a kind and an id, in the form `JobSite|2`. With no choice, `kind` is
  // blank and nothing is looked up.
  const chosen = kind && plan.db.find(kind === 'JobSite' ? 'job-sites' : 'material-sites', id);
  // A chosen job site counts only while it is still the plan's own.
  if (chosen && (chosen.is('material-sites') || chosen === plan.one('job-site'))) return chosen;

  // Without a choice, the first segment in order that has a material site decides, or else the
  // plan's first material.
  const first =
    segmentsOf(plan).find((segment) => segment.one('material-site')) ??
    plan.one('job-production-plan-material-types');
  const startsAtJob = first?.has('start-site-kind')
    ? first.text('start-site-kind') === 'job_site'
    : isHauledFromJob(first?.one('material-type'));

  return (startsAtJob ? undefined : first?.one('material-site')) ?? plan.one('job-site');
}

function plannedTonsOf(plan: Row): number {
  const quantityOf = (parts: readonly Row[]) => sumBy(parts, (part) => part.number('quantity'));
  const materials = plan.many('job-production-plan-material-types');
  // Quantities in loads cannot be added to tons.
  const inTons = materials.filter((material) => material.one('unit-of-measure')?.text('name') !== 'Load');

  // Segments of 500 and 340 give 840, whatever the materials say. Without segment quantities, 300
  // tons and 5 loads give 300, and 5 loads alone give 0. The goal is used only if the materials
  // have no quantity at all.
  return (
    quantityOf(plan.many('job-production-plan-segments')) ||
    (quantityOf(materials) > 0 ? quantityOf(inTons) : plan.number('goal-quantity'))
  );
}

function isLive(plan: Row): boolean {
  // Worked out at each reading from the calendar's time, so a plan goes live and ends without
  // being saved. Both limits are included.
  const [start, end, { now }] = [materialSiteStartOf(plan), endOf(plan), plan.db.calendar];

  return plan.text('status') === 'approved' && !!start && !!end && start <= now && now <= end;
}
