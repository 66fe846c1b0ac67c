import type { Row, Values } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { addDays, dayOf, daysApart } from '@lib/dates/day';
import { addDaysInZone } from '@lib/dates/time-of-day';
import { refuseUnlessFree } from '../crews/availability';
import { nameForeman } from '../crews/crew-requirements';
import { keepZombieJob } from '../plans/jobs';
import { zoneOf } from '../plans/plan-times';
import { settlePlan } from '../plans/plans';

const ALWAYS_COPIED = [
  'job-production-plan-material-types',
  'job-production-plan-material-sites',
  'job-production-plan-trailer-classifications',
  'job-production-plan-service-type-unit-of-measures',
  'job-production-plan-display-unit-of-measures',
  'job-production-plan-cost-codes',
  'job-production-plan-safety-risks',
];

const TIMES = ['start-at', 'end-at', 'start-at-min', 'start-at-max'];

/** The keys that a copy leaves out, because they tell the history of the original, or bring its machines there. */
const HISTORY =
  /^(id|meta|_.*|created-.*|updated-at|cancelled-at|zombie-job|safety-meeting|lineup-.*|time-sheet|.*-movement-requirement)$/;

/** Copies a row without its to-many relationships, whose rows belong to the original. */
function copyOf(row: Row, values: Values): Row {
  const kept = Object.keys(row.stored).flatMap((key) => {
    if (HISTORY.test(key)) return [];
    if (!row.schema.relationships.has(key)) return [[key, row.stored[key]]];

    return key.endsWith('s') ? [] : [[key, row.one(key) ?? null]];
  });

  return row.db.add(row.type, { ...Object.fromEntries(kept), ...values });
}

/**
 * If the person or machine is booked at the new time, the place stays open in the copy. For a person, the request must allow that.
 * Otherwise the copy is refused.
 */
function settleCopy(requirement: Row, request: Row): void {
  try {
    refuseUnlessFree(requirement);
  } catch (refusal) {
    const staysBehind =
      requirement.is('equipment-requirements') ||
      request.flag('skip-labor-requirements-overlapping-resource');
    if (!staysBehind) throw refusal;

    requirement.set({ resource: null });
  }
}

function duplicate(source: Row, request: Row, user: Row): Row {
  const startOn = request.text('start-on');
  const days = daysApart(source.text('start-on') || startOn, startOn);
  const jobSiteDay = source.text('explicit-job-site-start-on');

  const plan = copyOf(source, {
    'start-on': startOn,
    'explicit-job-site-start-on': jobSiteDay ? addDays(jobSiteDay, days) : null,
    status: 'editing',
    template: source,
    'created-by': user,
    'is-template': false,
    'template-name': null,
    'template-start-on-min': null,
    'template-start-on-max': null,
    'is-on-hold': false,
    'on-hold-comment': null,
    'is-schedule-locked': false,
  });
  settlePlan(plan);

  const part = { 'job-production-plan': plan };
  const optional = ['job-production-plan-segments', 'job-production-plan-project-phase-revenue-items'];
  const parts = [...ALWAYS_COPIED, ...optional.filter((key) => !request.flag(`skip-${key}`))];

  for (const row of parts.flatMap((key) => source.many(key))) {
    const ownParts = ['production-measurement', 'job-production-plan-location'].filter((key) => row.has(key));
    copyOf(row, { ...part, ...Object.fromEntries(ownParts.map((key) => [key, null])) });
  }

  // A template has no day. So a row with a start of its own moves to the new day, and keeps its time of day.
  const daysFor = (row: Row) =>
    source.get('start-on') || !row.get('start-at')
      ? days
      : daysApart(dayOf(row.text('start-at'), zoneOf(plan)), startOn);

  const timesOf = (row: Row) =>
    Object.fromEntries(
      TIMES.filter((key) => row.stored[key]).map((key) => [
        key,
        addDaysInZone(row.text(key), daysFor(row), zoneOf(plan)).toISOString(),
      ]),
    );

  const crew = new Map<Row | undefined, Row>();
  for (const key of ['labor-requirements', 'equipment-requirements']) {
    const resourceValues = request.flag(`skip-${key}-resource`) ? { resource: null } : {};
    for (const row of source.many(key)) {
      const operator = row.has('labor-requirement')
        ? { 'labor-requirement': crew.get(row.one('labor-requirement')) }
        : {};
      const copy = copyOf(row, { ...part, ...timesOf(row), ...resourceValues, ...operator });

      crew.set(row, copy);
      settleCopy(copy, request);
      if (key === 'labor-requirements' && copy.one('resource')) nameForeman(copy);
    }
  }

  const shifts = request.flag('skip-job-schedule-shifts') ? [] : source.many('job-schedule-shifts');
  for (const shift of shifts.filter((row) => !row.get('cancelled-at'))) {
    copyOf(shift, { job: keepZombieJob(plan), ...timesOf(shift) });
  }

  return plan;
}

export const duplications = resource('job-production-plan-duplications', {
  required: ['job-production-plan-template', 'start-on'],
  onCreate(request, { user }) {
    for (const source of request.many('job-production-plan-template')) {
      request.set({ 'derived-job-production-plan': duplicate(source, request, user) });
    }
  },
});
