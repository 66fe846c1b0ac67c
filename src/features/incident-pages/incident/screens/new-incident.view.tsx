import { routeView } from '@core/router/route-view';
import { NewIncidentForm } from '@features/incidents/form/new-incident-form';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { PlanProduction } from '../page/plan-production';
import { NewIncidentRoute } from './new-incident.route';

export const NewIncidentView = routeView(NewIncidentRoute, ({ route, screen, modelTask }) => {
  const isOfBranch = route.family?.subject === 'broker';
  const isOfPlan = route.family?.subject === 'job-production-plan';
  const shortType = isOfBranch ? 'administrative' : screen.incidentType;

  return (
    <PageLayout
      title={isOfBranch ? 'New Administrative Incident' : 'New Incident'}
      subtitle={isOfBranch && 'About the branch itself. What happens on a job is reported on its plan.'}
      icon="incident"
      width="narrow"
    >
      <Loaded from={modelTask}>
        {(subject) => (
          <NewIncidentForm
            subject={subject}
            type={shortType && `${shortType}-incident`}
            isTypeFixed={isOfBranch}
            onTypeChange={(type) => (screen.incidentType = type.replace(/-incident$/, ''))}
            initial={{
              ...(screen.kind && { kind: screen.kind }),
              ...(isOfPlan && screen.shift && { tenderJobScheduleShiftId: screen.shift }),
            }}
            chart={isOfPlan && <PlanProduction planId={subject.id} />}
            afterSave={(incident) => route.open(incident)}
            onCancel={() => route.transitionTo('~incidents')}
          />
        )}
      </Loaded>
    </PageLayout>
  );
});
