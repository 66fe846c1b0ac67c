import type { BaseModel } from '@data/records/base-model';
import { humanize } from '@lib/text/casing';
import type { Maybe } from '@lib/values/presence';

/** Returns the incident's headline, or else a text such as "Safety: near miss". Light copies work, too. */
export function incidentTitle(
  incident: BaseModel & { headline?: Maybe<string>; kind: Maybe<string> },
): string {
  if (incident.headline) return incident.headline;

  const type = incident.recordSchema.resource;

  return incident.kind
    ? `${incidentTypeLabel(type)}: ${humanize(incident.kind).toLowerCase()}`
    : humanize(type);
}

/** Returns "Safety" for "safety-incident". */
export function incidentTypeLabel(type: string): string {
  return humanize(type.replace(/-incident$/, ''));
}
