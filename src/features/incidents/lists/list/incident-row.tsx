import { incidentSubject, isAboutWork } from '@features/incidents/of-plans/incident-subject';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { wholeMinutesBetween } from '@lib/dates/instant';
import { markdownText } from '@lib/markup/markdown-text';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { ReportIncident } from '@records/incidents/report/report-incidents';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { ListItem, type ListItemProps } from '@ui/lists/list-item';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';

/** Shows when the incident was, what it is about and who is assigned to it. */
export const IncidentFacts = observer(function IncidentFacts({ incident }: { incident: ReportIncident }) {
  const formatWhen = useFormatWhen();
  const { startAt, endAt, jobProductionPlan: plan, tenderJobScheduleShift: shift } = incident;

  const facts = [
    formatWhen(startAt, { timeZone: zoneOf(incident) }),
    startAt && endAt ? formatHoursMinutes(wholeMinutesBetween(startAt, endAt)) : 'Ongoing',
    !isAboutWork(incident) && plan?.jobName,
    incidentSubject(incident),
    shift?.sellerOperationsContact?.name ?? shift?.acceptedTrucker?.companyName,
    incident.assigneeId ? incident.assignee?.name && `Assigned to ${incident.assignee.name}` : 'Unassigned',
  ];

  return <Facts of={facts} />;
});

export const IncidentTags = observer(function IncidentTags({ incident }: { incident: ReportIncident }) {
  return (
    <div className="mt-1 flex flex-wrap gap-1 empty:hidden">
      {incident.incidentTags.map(({ id, name }) => (
        <Badge key={id} size="xs" className="max-w-full">
          {name}
        </Badge>
      ))}
    </div>
  );
});

/** A row for an incident, in a list that covers several plans and organizations. */
export const IncidentRow = observer(function IncidentRow({
  incident,
  ...item
}: ListItemProps & { incident: ReportIncident }) {
  return (
    <ListItem
      title={incident.title}
      subtitle={<IncidentFacts incident={incident} />}
      aside={<StatusBadge status={incident.status} />}
      {...item}
    >
      {incident.description && (
        <p className="line-clamp-2 text-sm wrap-anywhere">{markdownText(incident.description)}</p>
      )}
      <IncidentTags incident={incident} />
    </ListItem>
  );
});
