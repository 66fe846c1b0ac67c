import type { RecordOf } from '@core/store/record-types';
import { formatKey } from '@lib/labels/key-labels';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { incidentTitle } from '@records/incidents/incident-title';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { TextLink } from '@ui/navigation/text-link';
import { observer } from 'mobx-react-lite';
import { ResponsiblePersonPicker } from './responsible-person-picker';

export const ActionItemDetails = observer(function ActionItemDetails({
  item,
}: {
  item: RecordOf<'action-item'>;
}) {
  const formatWhen = useFormatWhen();
  const { incident, rootCause, meeting, project } = item;

  return (
    <Card title="Details">
      <CardRow label="Responsible">
        {item.isEditable ? <ResponsiblePersonPicker item={item} /> : item.responsiblePerson?.name}
      </CardRow>
      <CardRow label="Due">{formatWhen(item.dueOn)}</CardRow>
      {item.completedOn && <CardRow label="Completed">{formatWhen(item.completedOn)}</CardRow>}
      <CardRow label="Priority">{formatKey(item.priority)}</CardRow>
      <CardRow label="Kind">{formatKey(item.kind)}</CardRow>
      {incident && (
        <CardRow label="Incident">
          <TextLink to="browse.incidents.show" params={{ incident_id: incident.id }}>
            {incidentTitle(incident)}
          </TextLink>
        </CardRow>
      )}
      {rootCause && <CardRow label="Root cause">{rootCause.title}</CardRow>}
      {meeting && <CardRow label="Meeting">{meeting.subject}</CardRow>}
      {project && <CardRow label="Project">{project.name}</CardRow>}
      <CardRow label="Created">
        {joinPresent([formatWhen(item.createdAt, { isDayOnly: true }), item.createdBy?.name], ' by ')}
      </CardRow>
    </Card>
  );
});
