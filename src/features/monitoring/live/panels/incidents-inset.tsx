import { joinPresent } from '@lib/text/join';
import { incidentTypeLabel } from '@records/incidents/incident-title';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState } from '@ui/states/empty-state';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import type { MonitorProps } from '../plan-monitor';
import { usePlanTime } from './use-plan-time';

/** The incidents of the plan and of its shifts. */
export const IncidentsInset = observer(function IncidentsInset({ monitor, plan }: MonitorProps) {
  const time = usePlanTime(plan);

  if (plan.listedIncidents.length === 0)
    return <EmptyState isCompact title="No incidents" description="Drag across the chart to record one." />;

  return (
    <List aria-label="Incidents">
      {plan.listedIncidents.map((incident) => (
        <ListItem
          key={incident.id}
          title={incident.headline || incident.description || incidentTypeLabel(incident.fullModelName)}
          subtitle={joinPresent(
            [
              joinPresent([time(incident.startAt), time(incident.endAt)], ' to '),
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
