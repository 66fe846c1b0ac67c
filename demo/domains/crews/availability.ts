import type { Row } from '@demo/database/row';
import { Refusal } from '@demo/engine/refusal';

const CALLED_OFF = new Set(['cancelled', 'abandoned', 'scrapped']);

type Span = readonly [start: string, end: string];

const overlap = (a: Span, b: Span) =>
  Date.parse(a[0]) < Date.parse(b[1]) && Date.parse(b[0]) < Date.parse(a[1]);

export const spanOf = (requirement: Row): Span => [
  requirement.text('start-at-effective'),
  requirement.text('end-at-effective'),
];

/** The requirements that a laborer or a machine holds during the span. */
export function bookingsOf(resource: Row, span: Span): Row[] {
  return resource
    .many(resource.is('laborers') ? 'labor-requirements' : 'equipment-requirements')
    .filter(
      (held) =>
        !CALLED_OFF.has(held.one('job-production-plan')?.text('status') ?? '') && overlap(span, spanOf(held)),
    );
}

export function isAway(resource: Row, span: Span): boolean {
  return resource.db
    .where('resource-unavailabilities', {
      resource: resource.is('laborers') ? resource.one('user') : resource,
    })
    .some((period) => overlap(span, [period.text('start-at'), period.text('end-at')]));
}

/** The other requirements that keep a person or a machine from taking this one. */
export function clashesOf(requirement: Row, resource: Row): Row[] {
  if (!requirement.flag('is-validating-overlapping')) return [];

  return bookingsOf(resource, spanOf(requirement)).filter((other) => other !== requirement);
}

export function refuseUnlessFree(requirement: Row): void {
  const resource = requirement.one('resource');
  if (!resource) return;

  const refusal = (title: string, rest: string) =>
    new Refusal(422, [{ title, detail: `${requirement.type.slice(0, -1)} - ${title} ${rest}` }]);

  const ids = clashesOf(requirement, resource).map(({ id }) => Number(id));
  if (ids.length > 0)
    throw refusal(
      'Resource must not overlap another active assignment',
      `${JSON.stringify({ crew_requirement_ids: ids })}.`,
    );

  if (isAway(resource, spanOf(requirement)))
    throw refusal(
      'Resource must not be unavailable',
      `| ${JSON.stringify({ crew_requirement_id: Number(requirement.id) })}`,
    );
}
