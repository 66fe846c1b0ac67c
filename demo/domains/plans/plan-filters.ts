import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { containsText } from '@lib/text/search';
import { isObject } from '@lib/values/objects';
import { activeDaysOf } from './plan-times';

const TRAILER_LINKS = 'job-production-plan-trailer-classifications';

/** Returns the trailer classes that a plan names, and those that it accepts in their place. */
export function acceptedTrailerClassesOf(plan: Row): Row[] {
  return plan.many(TRAILER_LINKS).flatMap((link) => {
    const equivalentIds = (link.get('trailer-classification-equivalent-ids') ?? []) as readonly number[];
    const equivalents = equivalentIds.flatMap((id) => plan.db.find('trailer-classifications', id) ?? []);

    return [...link.many('trailer-classification'), ...equivalents];
  });
}

export const planFilters = resource('job-production-plans', {
  // Lists leave out abandoned plans, unless the request names that status.
  isListed: (plan, { filters }) =>
    plan.text('status') !== 'abandoned' || /\babandoned\b/.test(filters.get('status') ?? ''),

  filters: {
    q: (plan, { text }) => ['job-name', 'job-number'].some((key) => containsText(plan.text(key), text)),
    'q-segments': (plan, { text }) =>
      plan
        .many('job-production-plan-segments')
        .some((segment) => containsText(segment.text('description'), text)),

    // Work at night counts for both of its days.
    'practically-start-on': (plan, { text }) => activeDaysOf(plan).includes(text),
    'practically-start-on-min': (plan, { text }) => activeDaysOf(plan).some((day) => day >= text),
    'practically-start-on-max': (plan, { text }) => activeDaysOf(plan).some((day) => day <= text),

    trucker: 'job-schedule-shifts.accepted-broker-tender-job-schedule-shift.tender.seller',
    'material-site': 'job-production-plan-material-sites.material-site',
    'material-type': 'job-production-plan-material-types.material-type',
    'ultimate-material-types': 'job-production-plan-material-types.material-type.base-qualified-name',
    'trailer-classification': `${TRAILER_LINKS}.trailer-classification`,
    'trailer-classification-or-equivalent': (plan, { names }) => names(acceptedTrailerClassesOf(plan)),
    'cost-code': 'cost-codes',

    'reference-data'(plan, { text }) {
      const [key = '', ...value] = text.split('|');
      const data = plan.get('reference-data');

      return isObject(data) && data[key] === value.join('|');
    },
  },
  meta: {
    span_hours: (plan) => plan.get('span-hours'),
    matched_tons: (plan) => plan.get('matched-tons'),
    checksum_difference: (plan) => plan.get('checksum-difference'),
    is_current_user_notifiable: (plan) => plan.get('is-current-user-notifiable'),
  },
});

export const planMaterialSiteOptions = resource('job-production-plan-material-sites', {
  topMeta: () => ({ 'default-ticket-makers': ['material_site', 'user'] }),
});
