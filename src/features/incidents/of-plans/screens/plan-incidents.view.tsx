import { useRoute } from '@core/router/use-route';
import type { RecordOf } from '@core/store/record-types';
import { NewIncidentForm } from '@features/incidents/form/new-incident-form';
import { PlanRoute } from '@features/plans/frame/plan.route';
import { formatJobLabel } from '@lib/labels/job-labels';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DetectedProductionIncidents } from '../detected-production-incidents';
import { IncidentListItem } from '../incident-list-item';
import { useIncidentsOfPlans } from '../use-incidents-of-plans';

export const PlanIncidentsView = observer(function PlanIncidentsView() {
  const [isReporting, setReporting] = useState(false);

  return (
    <RecordPage
      from={useRoute(PlanRoute).modelTask}
      title="Incidents"
      icon="incident"
      header={(plan) => ({
        subtitle: formatJobLabel(plan),
        actions: (
          <Btn variant="primary" icon="plus" onClick={() => setReporting(true)}>
            Report Incident
          </Btn>
        ),
      })}
    >
      {(plan) => <PlanIncidents plan={plan} isReporting={isReporting} onDone={() => setReporting(false)} />}
    </RecordPage>
  );
});

interface Props {
  plan: RecordOf<'job-production-plan'>;
  isReporting: boolean;
  onDone: () => void;
}

const PlanIncidents = observer(function PlanIncidents({ plan, isReporting, onDone }: Props) {
  const incidents = useIncidentsOfPlans([plan.id]);

  return (
    <>
      <Card title="Reported">
        <LoadedList
          aria-label="Incidents"
          from={incidents}
          empty={{ title: 'No incidents on this plan', isCompact: true }}
        >
          {(incident) => <IncidentListItem incident={incident} />}
        </LoadedList>
      </Card>

      <DetectedProductionIncidents plan={plan} recorded={incidents.isLoading ? undefined : incidents.value} />

      {isReporting && (
        <NewIncidentForm
          dialogTitle="Report Incident"
          subject={plan}
          type="production-incident"
          onCancel={onDone}
          afterSave={() => {
            incidents.retry();
            onDone();
          }}
        />
      )}
    </>
  );
});
