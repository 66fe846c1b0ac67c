import { joinPresent } from '@lib/text/join';
import { useFormatRange } from '@platform/time/use-format-date-time';
import { incidentTypeLabel } from '@records/incidents/incident-title';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState } from '@ui/states/empty-state';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import type { MonitorProps } from '../plan-monitor';

/** Lists the incidents of the plan and of its shifts. */
export const IncidentsInset = observer(function IncidentsInset({ monitor, plan }: MonitorProps) {
  const formatRange = useFormatRange();

  if (plan.listedIncidents.length === 0)
    return (
      <EmptyState isCompact title="No incidents" description="Mark a range on the chart to record one." />
    );

  return (
    <List aria-label="Incidents">
      {plan.listedIncidents.map((incident) => (
        <ListItem
          key={incident.id}
          title={incident.headline || incident.description || incidentTypeLabel(incident.fullModelName)}
          subtitle={joinPresent(
            [
              formatRange(incident.startAt, incident.endAt, { timeZone: plan.zone }),
              incident.tenderJobScheduleShift?.label,
            ],
            ' · ',
          )}
          aside={<StatusBadge status={incident.status} />}
          isSelected={monitor.selectedIncident === incident}
          onClick={() => monitor.selectIncident(incident)}
        />
      ))}
    </List>
  );
});
