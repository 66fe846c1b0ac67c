import { useSummary } from '@records/summaries/load-summary';

/** The branch's managed driver days that have a driver and time cards, counted by the given keys. */
export function useDriverDays(broker: string, groupBy: string[], filters: Record<string, unknown> = {}) {
  return useSummary('driver-day-summary', {
    groupBy,
    filters: { broker, is_managed: true, is_timecarded: true, is_driver_assigned: true, ...filters },
  });
}
