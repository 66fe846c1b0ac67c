import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { sortBy } from '@lib/lists/sort-by';
import { haversineDistance } from '@lib/units/distance';

const MINUTES_PER_MILE = 2.3;
const MINUTES_AT_SITES = 24;
/** The 10th to the 90th percentile of a haul's cycles, as multiples of the median. */
const CYCLE_SPREAD = [0.78, 0.85, 0.9, 0.95, 1, 1.06, 1.13, 1.23, 1.4];

const OUTSIDE_COST_CODES = [
  ['220', 'Profile Milling', 'Mill 2 in.'],
  ['430', 'Tack Coat', 'SS-1h'],
  ['610', 'Pavement Marking', ''],
];

export const planMaterialRules = resource('job-production-plan-material-types', {
  dependents: ['job-production-plan-material-type-quality-control-requirements'],
  meta: { can_delete: () => true },
});

export const planMaterialSites = resource('job-production-plan-material-sites', {
  required: ['job-production-plan', 'material-site'],
  meta: {
    can_delete: (link) =>
      !link
        .many('job-production-plan.job-production-plan-material-types.material-site')
        .some((site) => site === link.one('material-site')),
  },
});

export const nearbyMaterialSites = resource('material-sites', {
  filters: {
    'address-near'(site, { text }) {
      const [latitude = 0, longitude = 0, miles = 0] = text.split('|').map(Number);
      const position = [
        Number(site.text('address-longitude')),
        Number(site.text('address-latitude')),
      ] as const;

      return haversineDistance([longitude, latitude], position, 'miles') <= miles;
    },
    'material-types': (site, { names }) =>
      names([...site.many('supply-material-types'), ...site.many('dump-material-types')]),
  },
});

export const displayUnits = resource('job-production-plan-display-unit-of-measures', {
  required: ['job-production-plan', 'unit-of-measure'],
  onCreate: rank,
  onUpdate: rank,
});

export const cycleTimeComparisons = resource('cycle-time-comparisons', {
  required: ['coordinates-one', 'coordinates-two'],
  onCreate(comparison) {
    const pointAt = (key: string) => {
      const [latitude = 0, longitude = 0] = comparison.get(key) as number[];
      return [longitude, latitude] as const;
    };

    const miles = haversineDistance(pointAt('coordinates-one'), pointAt('coordinates-two'), 'miles');
    const drivingMinutes = Math.round(2 * miles * MINUTES_PER_MILE);

    comparison.set({
      'cycle-count': 40 + (drivingMinutes % 7) * 23,
      'round-trip-driving-minutes-median': drivingMinutes,
      percentiles: CYCLE_SPREAD.map((factor) => Math.round((drivingMinutes + MINUTES_AT_SITES) * factor)),
    });
  },
});

export const jobCostCodeReferences = resource('job-cost-code-references', {
  required: ['job-number'],
  onCreate(reference) {
    const details = OUTSIDE_COST_CODES.map(([code, description, bid]) => ({
      cost_code: code,
      formatted_cost_code: null,
      description,
      formatted_description: null,
      bid_description: bid,
    }));

    reference.set({ 'cost-codes-attributes': { cost_codes_details: details } });
  },
});

/** Moves the unit to the position that it asks for, or to the end. */
function rank(unit: Row): void {
  const position = unit.get('importance-position');
  const others = sortBy(
    unit
      .many('job-production-plan.job-production-plan-display-unit-of-measures')
      .filter((each) => each !== unit),
    (each) => each.number('importance'),
  );

  const ranked = others.toSpliced(typeof position === 'number' ? position : others.length, 0, unit);
  for (const [importance, each] of ranked.entries()) each.set({ importance, 'importance-position': null });
}
