import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { inZone, minutesBetween } from '@lib/dates/instant';
import { isZone } from '@lib/dates/zone';
import { sortBy } from '@lib/lists/sort-by';
import { haversineDistance } from '@lib/units/distance';
import { isPresent } from '@lib/values/presence';

const IMPORTANCES = ['high', 'default', 'low'];

const PHASES =
  'job-schedule-shift.job-production-plan.job-production-plan-project-phase-revenue-items.project-phase-revenue-item.project-phase';

/** Whether a tender's shift meets a criterion of a scope. A criterion that is not listed here matches every shift. */
const CRITERIA: Record<string, (scope: Row, shift: Row, key: string) => boolean> = {
  'minute-min': (scope, shift, key) => minuteOf(scope, shift) >= scope.number(key),
  'minute-max': (scope, shift, key) => minuteOf(scope, shift) <= scope.number(key),
  'start-at-min': (scope, shift, key) => startOf(shift) >= new Date(scope.text(key)),
  'start-at-max': (scope, shift, key) => startOf(shift) <= new Date(scope.text(key)),
  'days-of-week': (scope, shift, key) =>
    listOf(scope, key).includes(String(localStart(scope, shift).weekday % 7)),
  'tender-offer-lead-time-minutes-min': (scope, shift, key) => leadMinutesOf(shift) >= scope.number(key),
  'tender-offer-lead-time-minutes-max': (scope, shift, key) => leadMinutesOf(shift) <= scope.number(key),
  'loaded-miles-min': (scope, shift, key) => loadedMilesOf(shift) >= scope.number(key),
  'loaded-miles-max': (scope, shift, key) => loadedMilesOf(shift) <= scope.number(key),
  'loaded-minutes-min': (scope, shift, key) => loadedMinutesOf(shift) >= scope.number(key),
  'loaded-minutes-max': (scope, shift, key) => loadedMinutesOf(shift) <= scope.number(key),
  'start-site-address-proximity-meters': (scope, shift, key) =>
    metersFrom(scope, 'start-site', shift.one('job-schedule-shift.start-site')) <= scope.number(key),
  'start-site-address-non-proximity-meters': (scope, shift, key) =>
    metersFrom(scope, 'start-site', shift.one('job-schedule-shift.start-site')) > scope.number(key),
  'job-site-address-proximity-meters': (scope, shift, key) =>
    metersFrom(scope, 'job-site', planOf(shift)?.one('job-site')) <= scope.number(key),
  'state-codes': (scope, shift, key) =>
    listOf(scope, key).includes(planOf(shift)?.one('job-site')?.text('address-state-code') ?? ''),
  // Every site of the demo company lies in the United States.
  'country-codes': (scope, _, key) => listOf(scope, key).includes('US'),
  'is-default-contractor': (scope, shift, key) =>
    Boolean(
      planOf(shift)?.one('contractor') &&
      planOf(shift)?.one('contractor') === planOf(shift)?.one('customer.default-contractor'),
    ) === scope.flag(key),
  'job-number': (scope, shift, key) => planOf(shift)?.text('job-number') === scope.text(key),
  'not-job-number': (scope, shift, key) => planOf(shift)?.text('job-number') !== scope.text(key),
  'phase-name': (scope, shift, key) =>
    shift.many(PHASES).some((phase) => phase.text('name') === scope.text(key)),
  'is-first-in-driver-day': (scope, shift, key) => (dayIdsOf(shift)[0] === shift.id) === scope.flag(key),
  'is-last-in-driver-day': (scope, shift, key) => (dayIdsOf(shift).at(-1) === shift.id) === scope.flag(key),
  'buyer-ids': among('tender.buyer'),
  'seller-ids': among('tender.seller'),
  'customer-ids': among('job-schedule-shift.customer'),
  'driver-ids': among('seller-operations-contact'),
  'trailer-classification-ids': among('job-schedule-shift.trailer-classification'),
  'material-type-ids': among(
    'job-schedule-shift.job-production-plan.job-production-plan-material-types.material-type',
  ),
  'material-site-ids': among(
    'job-schedule-shift.job-production-plan.job-production-plan-material-sites.material-site',
  ),
  'cost-code-ids': among('job-schedule-shift.job-production-plan.job-production-plan-cost-codes.cost-code'),
  'tender-job-schedule-shift-ids': (scope, shift, key) => listOf(scope, key).includes(shift.id),
};

const planOf = (shift: Row) => shift.one('job-schedule-shift.job-production-plan');
const startOf = (shift: Row) => new Date(shift.text('start-at'));
const listOf = (row: Row, key: string) => [row.get(key) ?? []].flat().map(String);
const dayIdsOf = (shift: Row) =>
  shift.many('trucker-shift-set').flatMap((day) => listOf(day, 'ordered-shift-ids'));

function localStart(scope: Row, shift: Row) {
  const zone = scope.text('time-zone-id');
  return inZone(startOf(shift), isZone(zone) ? zone : scope.db.calendar.zone);
}

/** From the offer to the start of the work. */
const leadMinutesOf = (shift: Row) =>
  minutesBetween(shift.one('tender')?.text('created-at') ?? '', shift.text('start-at'));
const loadedMilesOf = (shift: Row) => planOf(shift)?.number('calculated-miles') ?? 0;
const loadedMinutesOf = (shift: Row) => (planOf(shift)?.number('driving-minutes-per-cycle') ?? 0) / 2;

/** Returns the distance, or Infinity if one of the sites has no position. */
function metersFrom(scope: Row, prefix: 'start-site' | 'job-site', site: Row | undefined): number {
  const from = [
    scope.number(`${prefix}-address-longitude`),
    scope.number(`${prefix}-address-latitude`),
  ] as const;
  const to = [site?.number('address-longitude') ?? 0, site?.number('address-latitude') ?? 0] as const;

  return from[1] && to[1] ? 1000 * haversineDistance(from, to, 'km') : Infinity;
}

function minuteOf(scope: Row, shift: Row): number {
  const { hour, minute } = localStart(scope, shift);

  return hour * 60 + minute;
}

function among(path: string) {
  return (scope: Row, shift: Row, key: string) =>
    shift.many(path).some(({ id }) => listOf(scope, key).includes(id));
}

/** Says for each criterion of a rate or a constraint whether the shift meets it. */
function verdictsOn(owner: Row, shift: Row): [criterion: string, isMet: boolean][] {
  const scope = owner.one('shift-scope');

  if (!scope) return [];

  // The server returns false for a flag that was never set, so only the stored value shows whether it is a criterion.
  return Object.entries(CRITERIA)
    .filter(([key]) => isPresent(scope.stored[key]) && scope.stored[key] !== 0)
    .map(([key, isMet]) => [key, isMet(scope, shift, key)]);
}

export function appliesTo(owner: Row, shift: Row): boolean {
  return owner.text('status') === 'active' && verdictsOn(owner, shift).every(([, isMet]) => isMet);
}

/** Returns the records whose rates can apply: the tender itself, then the active agreements between its parties. */
export function termsOf(tender: Row): Row[] {
  return [
    tender,
    ...tender.db.where('rate-agreements', {
      buyer: tender.one('buyer'),
      seller: tender.one('seller'),
      status: 'active',
    }),
  ];
}

/** Returns the rate that prices a unit on a tender's shift: the most important one. Among equals, the one with the most criteria. */
export function rateFor(shift: Row, unit: Row | undefined): Row | undefined {
  const candidates = shift
    .many('tender')
    .flatMap(termsOf)
    .flatMap((terms) => terms.many('rates'))
    .filter((rate) => rate.one('service-type-unit-of-measure') === unit && appliesTo(rate, shift));

  return sortBy(
    candidates,
    (rate) => IMPORTANCES.indexOf(rate.text('importance')),
    (rate) => -verdictsOn(rate, shift).length,
  )[0];
}

function matchingShifts(rate: Row, tender: Row): Row[] {
  const isOwn = termsOf(tender).some((terms) => terms === rate.one('rated'));

  return isOwn ? tender.many('tender-job-schedule-shifts').filter((shift) => appliesTo(rate, shift)) : [];
}

export const ratesOfAgreements = resource('rates', {
  filters: {
    'rate-agreement': (rate, { names }) =>
      names(rate.many('rated').filter((rated) => rated.is('rate-agreements'))),
  },
});

export const shiftScopeMatches = resource('shift-scope-matches', {
  required: ['rate', 'tender'],
  onCreate(match) {
    const [rate, tender] = [match.one('rate'), match.one('tender')];

    if (!rate || !tender) return;

    const shifts = tender.many('tender-job-schedule-shifts');
    const matching = matchingShifts(rate, tender);
    const example = matching[0] ?? shifts[0];

    match.set({
      matches: matching.length > 0,
      'match-summary': `The rate applies to ${matching.length} of ${shifts.length} shifts.`,
      'match-details': {
        is_active: rate.text('status') === 'active',
        ...Object.fromEntries(example ? verdictsOn(rate, example) : []),
      },
    });
  },
});

export const shiftScopeTenders = resource('shift-scope-tenders', {
  required: ['rate'],
  onCreate(request, { db }) {
    const tenders = request.many('rate').flatMap((rate) => {
      const parties = { buyer: rate.one('rated.buyer'), seller: rate.one('rated.seller') };

      return db.where('tenders', parties).filter((tender) => matchingShifts(rate, tender).length > 0);
    });

    request.set({ tenders: tenders.toReversed().slice(0, request.number('limit') || undefined) });
  },
});
