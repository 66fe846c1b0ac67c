import type { BaseModel } from '@data/records/base-model';
import { humanize } from '@lib/text/casing';
import type { Maybe } from '@lib/values/presence';

/** The incident's headline, else "Safety: near miss". For an incident and any light copy of one. */
export function incidentTitle(
  incident: BaseModel & { headline?: Maybe<string>; kind: Maybe<string> },
): string {
  if (incident.headline) return incident.headline;

  const type = incident.recordSchema.resource;

  return incident.kind
    ? `${incidentTypeLabel(type)}: ${humanize(incident.kind).toLowerCase()}`
    : humanize(type);
}

/** "safety-incident" gives "Safety". */
export function incidentTypeLabel(type: string): string {
  return humanize(type.replace(/-incident$/, ''));
}
