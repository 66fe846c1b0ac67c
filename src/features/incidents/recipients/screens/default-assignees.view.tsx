import { routeView } from '@core/router/route-view';
import { IncidentMetadata } from '@records/incidents/incident-metadata';
import { incidentTypeLabel } from '@records/incidents/incident-title';
import { Card } from '@ui/cards/card';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { DefaultAssigneeRow } from '../default-assignee-row';
import { DefaultAssigneesRoute } from './default-assignees.route';

export const DefaultAssigneesView = routeView(DefaultAssigneesRoute, ({ route, modelTask }) => {
  const { incidentTypes, kindsByType } = route.use(IncidentMetadata);

  return (
    <PageLayout
      title="Incident Default Assignees"
      subtitle="Who gets each kind of new incident"
      icon="incident"
      width="narrow"
    >
      <Loaded from={modelTask}>
        {(customer) =>
          incidentTypes.map((type) => (
            <Card key={type} title={incidentTypeLabel(type)}>
              {kindsByType[type]?.map((kind) => (
                <DefaultAssigneeRow key={kind} customer={customer} kind={kind} />
              ))}
            </Card>
          ))
        }
      </Loaded>
    </PageLayout>
  );
});
