import { DEFAULT_TIME_ZONE_ID } from '@lib/dates/instant';
import { useFormatDateTime } from '@platform/time/use-format-date-time';

/** Messages are timed where the company is, whoever reads them. */
export function useMessageTime(): (at: Date | null | undefined) => string {
  const formatDateTime = useFormatDateTime();

  return (at) => formatDateTime(at, 'lll', { timeZone: DEFAULT_TIME_ZONE_ID });
}
