import { addMinutes } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

export interface WaitingSegment {
  start_at: string;
  end_at: string;
  site_kind: 'material_site' | 'job_site';
}

/** Estimates a truck's wait if none was recorded. It has the average length, and `middle` is the time in its middle. */
export function waitingAround(
  middle: Maybe<Date>,
  meanMinutes: Maybe<number>,
  siteKind: WaitingSegment['site_kind'],
): WaitingSegment[] {
  if (!middle || !meanMinutes) return [];

  const at = (minutes: number) => addMinutes(middle, minutes).toISOString();
  return [{ start_at: at(-meanMinutes / 2), end_at: at(meanMinutes / 2), site_kind: siteKind }];
}
