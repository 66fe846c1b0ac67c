import type { Row } from '@demo/database/row';

/** Gives a laborer a place on a plan's crew, from its start until two in the afternoon. */
export function addToCrew(plan: Row, laborer: Row): Row {
  const { db } = plan;

  return db.add('labor-requirements', {
    'job-production-plan': plan,
    'is-validating-overlapping': true,
    'start-at': plan.get('start-at'),
    'end-at': db.calendar.at(plan.text('start-on'), '14:00'),
    resource: laborer,
  });
}
