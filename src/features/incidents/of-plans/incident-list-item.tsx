import { formatHoursMinutes } from '@lib/dates/format-duration';
import { wholeMinutesBetween } from '@lib/dates/instant';
import { markdownText } from '@lib/markup/markdown-text';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { ReportIncident } from '@records/incidents/report/report-incidents';
import { zoneOf } from '@records/zones/zone-of';
import { ListItem } from '@ui/lists/list-item';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { incidentSubject, isAboutWork } from './incident-subject';

interface Props {
  incident: ReportIncident;
  /** If true, the row names the plan and what else the incident is about. Use this for lists with more than one plan. */
  namesSubject?: boolean;
}

export const IncidentListItem = observer(function IncidentListItem({ incident, namesSubject }: Props) {
  const formatWhen = useFormatWhen();
  const { startAt, endAt } = incident;

  const facts = [
    namesSubject && !isAboutWork(incident) && incident.jobProductionPlan?.jobName,
    namesSubject && incidentSubject(incident),
    formatWhen(startAt, { timeZone: zoneOf(incident) }),
    startAt && endAt ? formatHoursMinutes(wholeMinutesBetween(startAt, endAt)) : 'Ongoing',
    incident.tenderJobScheduleShift?.acceptedTrucker?.companyName,
  ];

  return (
    <ListItem
      link={incident.showLink}
      title={incident.title}
      subtitle={<Facts of={facts} />}
      aside={<StatusBadge status={incident.status} />}
    >
      {incident.description && (
        <p className="line-clamp-2 text-sm wrap-anywhere">{markdownText(incident.description)}</p>
      )}
    </ListItem>
  );
});
