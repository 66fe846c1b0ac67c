import type { Row } from '@demo/database/row';
import { type Filter, resource } from '@demo/engine/resource';
import { compact } from '@lib/values/presence';
import { endOf, jobSiteStartOf, zoneOf } from '../plans/plan-times';
import { refuseUnlessFree } from './availability';

/**
 * Returns when a person or machine must be there: at the requirement's own start, or when work begins at the job site, moved by the
 * plan's offset for crews.
 */
function effectiveStartOf(requirement: Row): string | null {
  const plan = requirement.one('job-production-plan');
  if (requirement.get('start-at') || !plan) return requirement.text('start-at') || null;

  const start = jobSiteStartOf(plan);
  return (
    start &&
    plan.db.calendar.minutesAfter(plan.number('default-crew-requirement-start-at-offset-minutes'), start)
  );
}

function effectiveEndOf(requirement: Row): string | null {
  const plan = requirement.one('job-production-plan');

  return requirement.text('end-at') || (plan ? endOf(plan) : null);
}

/** A filter on the day when the requirement starts, or on its plan's day if that has no time yet. It takes a day or an instant. */
const startDay =
  (test: (day: string, asked: string) => boolean): Filter =>
  (requirement, { text }) => {
    const { calendar } = requirement.db;
    const start = effectiveStartOf(requirement);
    const day = start ? calendar.dayOf(start) : requirement.one('job-production-plan')?.text('start-on');

    return !!day && test(day, text.includes('T') ? calendar.dayOf(text) : text);
  };

/** Returns another key for each assignment, so that a confirmation does not pass to the next person. */
function confirmationKeyOf(requirement: Row): string | null {
  const assigned = requirement.one('resource');

  return assigned ? `assignment-${requirement.id}-${assigned.id}` : null;
}

export const crewRequirements = resource('crew-requirements', {
  required: ['job-production-plan', 'resource-classification'],
  defaults: { 'is-validating-overlapping': true },
  computed: {
    'start-at-effective': effectiveStartOf,
    'end-at-effective': effectiveEndOf,
    'time-zone-id': (requirement) => requirement.many('job-production-plan').map(zoneOf)[0],
    'calculated-mobilization-method': (requirement) =>
      requirement.text('mobilization-method') ||
      requirement.one('resource')?.text('mobilization-method') ||
      requirement.one('resource-classification')?.get('mobilization-method'),
    'job-site': (requirement) => requirement.one('job-production-plan.job-site'),
    'assignment-confirmation-uuid': confirmationKeyOf,
    'crew-assignment-confirmation': (requirement) => {
      const key = confirmationKeyOf(requirement);
      return (
        key &&
        requirement.db.where('crew-assignment-confirmations', { 'assignment-confirmation-uuid': key })[0]
      );
    },
    'crew-requirement-credential-classifications': (requirement) =>
      requirement.db.where('crew-requirement-credential-classifications', {
        'crew-requirement': requirement,
      }),
  },
  filters: {
    customer: 'job-production-plan.customer',
    broker: 'job-production-plan.customer.broker',
    'job-production-plan-status': 'job-production-plan.status',
    'has-resource': (requirement, { isTrue }) => Boolean(requirement.one('resource')) === isTrue,
    'start-on-effective-min': startDay((day, first) => day >= first),
    'start-on-effective-max': startDay((day, last) => day <= last),
  },
  onCreate: refuseUnlessFree,
  onUpdate(requirement, _context, previous) {
    if (['resource', 'start-at', 'end-at'].some((key) => key in previous)) refuseUnlessFree(requirement);
  },
});

const isForeman = (requirement: Row) =>
  requirement.one('resource-classification')?.text('name') === 'Foreman';

/** Names the crew's foreman among the plan's contacts, which drivers call. If that foreman leaves, another one takes the place. */
export function nameForeman(requirement: Row): void {
  if (!isForeman(requirement)) return;

  const crew = requirement.many('job-production-plan.labor-requirements').filter(isForeman);
  const [foreman = null] = [requirement, ...crew].flatMap((each) => each.many('resource.user'));
  requirement.one('job-production-plan.zombie-job')?.set({ foreman });
}

export const laborRequirements = resource('labor-requirements', {
  onCreate(requirement) {
    if (requirement.one('resource')) nameForeman(requirement);
  },
  onUpdate(requirement, _context, previous) {
    if ('resource' in previous) nameForeman(requirement);
  },
  computed: {
    laborer: (requirement) => requirement.one('resource'),
    user: (requirement) => requirement.one('resource.user'),
  },
});

/** The requirement's own place, else the plan's staging place, else the job site. */
const placeOf = (way: 'inbound' | 'outbound', axis: 'latitude' | 'longitude') => (requirement: Row) =>
  requirement.get(`explicit-${way}-${axis}`) ??
  requirement.one('job-production-plan')?.get(`explicit-crew-requirement-${way}-${axis}`) ??
  requirement.one('job-production-plan.job-site')?.get(`address-${axis}`);

export const equipmentRequirements = resource('equipment-requirements', {
  declares: {
    relationships: [{ key: 'equipment-requirements', target: 'equipment-requirements', isMany: true }],
  },
  computed: {
    'equipment-requirements': () => [],
    'labor-requirement-laborer': (requirement) => requirement.one('labor-requirement.resource'),
    'labor-requirement-user': (requirement) => requirement.one('labor-requirement.resource.user'),
    'inbound-latitude': placeOf('inbound', 'latitude'),
    'inbound-longitude': placeOf('inbound', 'longitude'),
    'outbound-latitude': placeOf('outbound', 'latitude'),
    'outbound-longitude': placeOf('outbound', 'longitude'),
  },
});

export const crewAssignmentConfirmations = resource('crew-assignment-confirmations', {
  required: ['assignment-confirmation-uuid'],
  computed: { 'confirmed-at': (confirmation) => confirmation.get('created-at') },
  meta: {
    current_user_can_update: (confirmation, { user }) =>
      user.flag('is-admin') || confirmation.one('confirmed-by') === user,
  },
});

export const crewsOfPlans = resource('job-production-plans', {
  dependents: ['labor-requirements', 'equipment-requirements'],
  filters: {
    'has-crew-requirements': (plan, { isTrue }) =>
      plan.many('labor-requirements').length + plan.many('equipment-requirements').length > 0 === isTrue,
  },
  computed: {
    'assigned-laborers': (plan) =>
      compact(plan.many('labor-requirements').map((requirement) => requirement.one('resource'))),
  },
});
