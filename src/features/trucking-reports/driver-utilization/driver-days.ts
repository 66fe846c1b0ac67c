import { useSummary } from '@records/summaries/load-summary';

/** Counts the branch's managed driver days, grouped by the given keys. Only days with a driver and time cards count. */
export function useDriverDays(broker: string, groupBy: string[], filters: Record<string, unknown> = {}) {
  return useSummary('driver-day-summary', {
    groupBy,
    filters: { broker, is_managed: true, is_timecarded: true, is_driver_assigned: true, ...filters },
  });
}
