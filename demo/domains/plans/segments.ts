/*
 * Keeps a plan's segments in order and works out their minutes, start site and truck cycle.
 * Creating a segment or giving it a new position places it among the others, and deleting one
 * renumbers the rest. A segment without its own cycle values takes the plan's, both here and in
 * the lead time of `plan-times`.
 */
import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { placeInSequence, renumber } from '@demo/engine/sequence';
import { sortBy } from '@lib/lists/sort-by';
import { durationOf } from '@records/plans/segments/rundown';
import { truckCycleOf } from '@records/plans/segments/truck-cycle';

export function segmentsOf(plan: Row | undefined): Row[] {
  return sortBy(plan?.many('job-production-plan-segments'), (segment) => segment.number('sequence-index'));
}

/**
 * `hoursOf` adds these minutes up for the length of the plan, so a change here also moves the
 * plan's end.
 */
export function minutesOf(segment: Row): number {
  return durationOf({
    quantity: segment.number('quantity'),
    quantityPerHour: segment.number('quantity-per-hour'),
    nonProductionMinutes: segment.number('non-production-minutes'),
  });
}

/** Whether a material is loaded at the job site, as millings and spoil are. */
export function isHauledFromJob(materialType: Row | undefined): boolean {
  return materialType?.text('start-site-type') === 'JobSite';
}

export const segments = resource('job-production-plan-segments', {
  required: ['job-production-plan'],
  dependents: ['production-measurement'],
  computed: {
    'planned-minutes': minutesOf,
    'start-site-kind': (segment) =>
      segment.text('explicit-start-site-kind') ||
      (isHauledFromJob(segment.one('material-type')) ? 'job_site' : 'material_site'),
  },
  meta: { net_productive_cycle_minutes: cycleMinutesOf },
  onCreate: place,
  // `previous` holds the old values of what was changed, so edits that leave the position alone do
  // not reorder anything.
  onUpdate(segment, _context, previous) {
    if ('sequence-position' in previous) place(segment);
  },
  // The deleted segment is filtered out, so it gets no number even if the plan still lists it.
  onDelete: (segment) => renumber(othersOf(segment)),
});

/** Returns the segment's own value, or the plan's if the segment has none. */
export function cycleParameterOf(plan: Row | undefined, segment: Row | undefined, key: string): number {
  // Zero counts as blank: a segment with 0 and a plan with 60 give 60.
  return segment?.number(key) || plan?.number(key) || 0;
}

function cycleMinutesOf(segment: Row): number | null {
  const plan = segment.one('job-production-plan');
  // Turns 0 back into null, so that `truckCycleOf` can tell a missing value from a number.
  const parameter = (key: string) => cycleParameterOf(plan, segment, key) || null;

  return truckCycleOf({
    drivingMinutesPerCycle: parameter('driving-minutes-per-cycle'),
    materialSiteMinutesPerCycle: parameter('material-site-minutes-per-cycle'),
    tonsPerCycle: parameter('tons-per-cycle'),
    productionMinutesPerTruck: parameter('production-minutes-per-truck'),
    quantityPerHour: segment.number('quantity-per-hour') || null,
    plannedUnproductiveMinutesPerHour: segment.number('planned-unproductive-minutes-per-hour'),
    parallelProductionCount: plan?.number('parallel-production-count') || 1,
  }).netProductiveCycleTime;
}

function place(segment: Row): void {
  placeInSequence(segment, othersOf(segment));
}

/**
 * Compares row objects, not ids.
 */
function othersOf(segment: Row): Row[] {
  return segmentsOf(segment.one('job-production-plan')).filter((other) => other !== segment);
}
