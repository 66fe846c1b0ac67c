import { addMinutes } from '@lib/dates/instant';
import { timeOf } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { compact, isPresent, type Maybe } from '@lib/values/presence';

/** The fields of an incident that the charts read. */
export interface ChartIncident {
  id: string;
  modelName?: string;
  kind?: Maybe<string>;
  startAt?: Maybe<Date>;
  endAt?: Maybe<Date>;
  netImpactMinutes?: Maybe<number>;
  durationMinutes?: Maybe<number>;
}

const isOngoing = ({ endAt, netImpactMinutes }: ChartIncident) => !endAt && !netImpactMinutes;

/**
 * Returns the incidents that have a time. An incident without an end lasts as long as its impact. If it has no impact either, it
 * still goes on: it then lasts until `now`, or has no length if you leave out `now`.
 */
export function incidentRanges<Incident extends ChartIncident>(incidents: readonly Incident[], now?: Date) {
  return incidents.flatMap((incident) => {
    const { startAt, endAt, netImpactMinutes } = incident;
    if (!startAt) return [];

    const end = endAt ?? addMinutes(startAt, netImpactMinutes ?? 0);
    return [{ incident, start: startAt, end: (isOngoing(incident) && now) || end }];
  });
}

export function incidentLabelLines(incident: ChartIncident, zone: Zone): string[] {
  const isProduction = incident.modelName?.endsWith('production-incident');
  const minutes = isProduction ? incident.netImpactMinutes : incident.durationMinutes;
  const end = incidentRanges([incident])[0]?.end;

  return compact([
    'Incident',
    incident.kind,
    isPresent(minutes) && `${minutes} mins`,
    isOngoing(incident) ? 'Ongoing' : end && `End: ${timeOf(end, zone)}`,
  ]);
}
