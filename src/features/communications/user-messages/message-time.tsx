import { useService } from '@core/services/use-service';
import { formatInZone } from '@lib/dates/format-in-zone';
import { PLATFORM_ZONE } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';

/** Formats the time of a message on the company's clock. This also holds for a user who has chosen another time zone. */
export function useMessageTime(): (at: Date | null | undefined, pattern?: string) => string {
  const { timeZoneId } = useService(Clock);
  const zoneName = timeZoneId === PLATFORM_ZONE ? '' : ' z';

  return (at, pattern = 'lll') => formatInZone(at, pattern + zoneName, PLATFORM_ZONE);
}
