import { addMinutes, toDate, toMillis, wholeMinutesBetween } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import type { ObservedCycle, SiteStay } from '@records/plans/movements/driver-movement-observation';

interface Observation {
  jobSiteMinutes: readonly SiteStay[];
  materialSiteMinutes: Maybe<Record<string, readonly SiteStay[]>>;
  cyclesByMaterialSite: Maybe<Record<string, readonly ObservedCycle[]>>;
}

export interface Cycle {
  shiftId: string;
  /** The id of the last ticket of the cycle. */
  ticketId: string;
  /** When the truck came to the material site. */
  materialSiteStartAt: Date;
  /** When the truck left the material site. */
  drivingStartAt: Date;
  /** When the truck came to the job site. */
  jobSiteStartAt: Date;
  endAt: Date;
  materialSiteMinutes: number;
  loadedMinutes: number;
  jobSiteMinutes: number;
  returnMinutes: number;
}

/**
 * Returns the cycles with their minutes. The server lists cycles and stays separately, so the third cycle of a shift belongs to
 * its third stay.
 */
export function cyclesOf(observation: Observation): Cycle[] {
  const bySite = Object.entries(observation.cyclesByMaterialSite ?? {});
  const all = sortBy(
    bySite.flatMap(([, cycles]) => cycles),
    ({ start_at }) => toMillis(start_at),
  );

  const completed = bySite.flatMap(([siteId, cycles]) =>
    cycles.map((cycle) => {
      const isOwn = ({ shift_id }: SiteStay) => shift_id === cycle.shift_id;
      const stayAmong = (stays: readonly SiteStay[], siblings: readonly ObservedCycle[]) =>
        stays.filter(isOwn)[siblings.filter(isOwn).indexOf(cycle)]?.start_at ?? cycle.start_at;

      const loadingAt = stayAmong(observation.materialSiteMinutes?.[siteId] ?? [], cycles);
      const unloadingAt = stayAmong(observation.jobSiteMinutes, all);
      const loadedMinutes = Math.max(0, wholeMinutesBetween(cycle.start_at, unloadingAt));

      return {
        shiftId: String(cycle.shift_id),
        ticketId: String(cycle.material_transaction_ids.at(-1)),
        materialSiteStartAt: toDate(loadingAt),
        drivingStartAt: toDate(cycle.start_at),
        jobSiteStartAt: toDate(unloadingAt),
        endAt: addMinutes(cycle.start_at, cycle.driving_minutes + cycle.job_site_minutes),
        materialSiteMinutes: Math.max(0, wholeMinutesBetween(loadingAt, cycle.start_at)),
        loadedMinutes,
        jobSiteMinutes: cycle.job_site_minutes,
        returnMinutes: Math.max(0, cycle.driving_minutes - loadedMinutes),
      };
    }),
  );

  return sortBy(completed, ({ endAt }) => Number(endAt));
}
