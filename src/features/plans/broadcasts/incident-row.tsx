import type { RecordOf } from '@core/store/record-types';
import { humanize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { ListItem } from '@ui/lists/list-item';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';

export const IncidentRow = observer(function IncidentRow({ incident }: { incident: RecordOf<'incident'> }) {
  const formatDateTime = useFormatDateTime();
  const time = formatDateTime(incident.startAt, 'LT', { timeZone: zoneOf(incident) });

  return (
    <ListItem
      link={{ to: '~job-production-plans.show.incidents.show', params: { incident_id: incident.id } }}
      title={incident.headline || humanize(incident.kind) || 'Incident'}
      subtitle={joinPresent([time, incident.tenderJobScheduleShift?.driver?.name], ' · ')}
      aside={<StatusBadge status={incident.status} />}
    />
  );
});
