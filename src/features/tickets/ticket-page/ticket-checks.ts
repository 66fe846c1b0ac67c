import type { Ticket } from '@features/tickets/statuses/ticket-status';
import { milesBetweenSites } from '@platform/maps/geometry';

/** Returns the longest distance between the sites of a trip, in whole miles. It is 0 if any trip lacks a site. */
export function maxDistanceBetweenSites(tickets: readonly Ticket[]): number {
  let longest = 0;

  for (const { trip } of tickets) {
    const miles = milesBetweenSites(trip?.origin, trip?.destination);
    if (miles === null) return 0;

    longest = Math.max(longest, miles);
  }

  return Math.ceil(longest);
}

/** Whether the plan lists materials, but not this ticket's material from this site. */
export function isUnplannedMaterial({ trip, jobProductionPlan, materialTypeId }: Ticket): boolean {
  const lines = jobProductionPlan?.jobProductionPlanMaterialTypes ?? [];
  if (!trip?.originId || !trip.destinationId || lines.length === 0) return false;

  const siteId = trip.originModelName === 'material-site' ? trip.originId : trip.destinationId;
  return !lines.some((line) => line.materialTypeId === materialTypeId && line.materialSiteId === siteId);
}
