import type { RecordOf } from '@core/store/record-types';
import type { Zone } from '@lib/dates/zone';
import { formatKey } from '@lib/labels/key-labels';
import type { Maybe } from '@lib/values/presence';
import type { AddressedSite } from '@platform/maps/geometry';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import type { SiteEventType } from '@records/shifts/site-event';
import { Badge } from '@ui/badges/badge';
import type { Tone } from '@ui/theme/tone';
import { observer } from 'mobx-react-lite';
import { nearbySite } from './event-site';

/** A newer server may know more types than this client. */
const LOOKS: Partial<Record<SiteEventType, { label?: string; tone: Tone }>> = {
  arrive_site: { label: 'Arrive', tone: 'yellow' },
  depart_site: { label: 'Depart', tone: 'green' },
  start_work: { tone: 'green' },
  stop_work: { tone: 'blue' },
};

export function SiteEventBadge({ type }: { type: Maybe<SiteEventType> }) {
  if (!type) return null;

  return (
    <Badge variant="quiet" tone={LOOKS[type]?.tone}>
      {LOOKS[type]?.label ?? formatKey(type)}
    </Badge>
  );
}

interface Props {
  event: RecordOf<'site-event'>;
  /** The sites to compare the event's place with, if the server names no site. */
  sites: readonly (AddressedSite & { name: Maybe<string> })[];
  timeZone: Zone;
}

/** Shows what a driver did at a site, with the time and the name of the site. */
export const SiteEventRow = observer(function SiteEventRow({ event, sites, timeZone }: Props) {
  const formatDateTime = useFormatDateTime();
  const point = { latitude: event.eventLatitude, longitude: event.eventLongitude };
  const site = event.eventSite ?? nearbySite(point, sites);

  return (
    <li className="flex min-w-0 items-center gap-3">
      <span className="w-16 shrink-0 tabular-nums">{formatDateTime(event.eventAt, 'LT', { timeZone })}</span>
      <SiteEventBadge type={event.eventType} />
      <span className="min-w-0 truncate text-ink-muted">{site?.name}</span>
    </li>
  );
});
