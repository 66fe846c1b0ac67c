import { useQueryAll } from '@data/loading/use-query-all';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { INCIDENT_REPORT_INCLUDES } from '@records/incidents/report/report-query';
import { zoneOf } from '@records/zones/zone-of';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';

export const EquipmentIncidents = observer(function EquipmentIncidents({
  equipmentId,
}: {
  equipmentId: string;
}) {
  const formatWhen = useFormatWhen();

  const incidents = useQueryAll('incident.report.incident', {
    filter: { subject: `Equipment|${equipmentId}` },
    include: INCIDENT_REPORT_INCLUDES,
    sort: '-start-at',
  });

  return (
    <Card title="Incidents">
      <LoadedList aria-label="Incidents" from={incidents} empty={{ isCompact: true, title: 'No incidents' }}>
        {(incident) => (
          <ListItem
            link={incident.showLink}
            title={incident.title}
            subtitle={formatWhen(incident.startAt, { timeZone: zoneOf(incident) })}
            aside={<StatusBadge status={incident.status} />}
          />
        )}
      </LoadedList>
    </Card>
  );
});
