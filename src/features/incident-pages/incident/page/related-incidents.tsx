import { formatJobLabel } from '@lib/labels/job-labels';
import { incidentTitle } from '@records/incidents/incident-title';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { IncidentProps } from './incident-props';
import { PlanChildrenDialog } from './plan-children-dialog';

/** Lists the incident that this one was split from, and those that were split from this one. */
export const RelatedIncidents = observer(function RelatedIncidents({ incident }: IncidentProps) {
  const [isAdding, setAdding] = useState(false);
  const { parent } = incident;
  const related = [...(parent ? [parent] : []), ...incident.children.filter(({ isNew }) => !isNew)];
  const canAdd = incident.isEditable && incident.subjectModelName === 'material-site';

  if (related.length === 0 && !canAdd) return null;

  return (
    <Card
      title="Related Incidents"
      actions={
        canAdd && (
          <Btn size="sm" icon="copy" onClick={() => setAdding(true)}>
            Copy to Plans
          </Btn>
        )
      }
    >
      {related.length > 0 && (
        <List aria-label="Related Incidents">
          {related.map((other) => (
            <ListItem
              key={other.id}
              link={{ to: 'browse.incidents.show', params: { incident_id: other.id } }}
              title={`${other === parent ? 'Parent' : 'Child'} #${other.id} · ${incidentTitle(other)}`}
              subtitle={other.jobProductionPlan && formatJobLabel(other.jobProductionPlan)}
              aside={<StatusBadge status={other.status} />}
            />
          ))}
        </List>
      )}
      {isAdding && <PlanChildrenDialog incident={incident} onClose={() => setAdding(false)} />}
    </Card>
  );
});
