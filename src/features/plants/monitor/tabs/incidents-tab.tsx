import { formatJobName } from '@lib/labels/job-labels';
import { humanize } from '@lib/text/casing';
import { useFormatRange } from '@platform/time/use-format-date-time';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { LoadingRows } from '@ui/loading/loading-rows';
import { EmptyState } from '@ui/states/empty-state';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { SiteDay } from '../site-day';

/** Lists the incidents that stopped or slowed the site. */
export const IncidentsTab = observer(function IncidentsTab({ day }: { day: SiteDay }) {
  const formatRange = useFormatRange();

  if (day.incidents.length === 0) {
    return day.isLoading ? (
      <LoadingRows count={2} />
    ) : (
      <EmptyState icon="incident" title="No incidents on this day" isCompact />
    );
  }

  return (
    <List aria-label="Incidents">
      {day.incidents.map((incident) => (
        <ListItem
          key={incident.id}
          title={incident.headline || incident.description || humanize(incident.kind ?? 'incident')}
          subtitle={
            <Facts
              of={[
                incident.kind && humanize(incident.kind),
                formatRange(incident.startAt, incident.endAt, { timeZone: day.timeZoneId }),
                formatJobName(incident.jobProductionPlan),
                incident.createdByBot ? 'Raised automatically' : incident.createdBy?.name,
              ]}
            />
          }
          aside={<StatusBadge status={incident.status} />}
        />
      ))}
    </List>
  );
});
