import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { IncidentForm } from '@features/incidents/form/incident-form';
import { Btn } from '@ui/buttons/btn';
import { Confirm } from '@ui/overlays/confirm';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import type { Incident } from '../page/incident-props';
import { PlanProduction } from '../page/plan-production';
import { EditIncidentRoute } from './edit-incident.route';
import { familyOf } from './incident-family';

export const EditIncidentView = routeView(EditIncidentRoute, ({ route, modelTask }) => {
  const confirm = useService(Confirm);
  const store = useService(Store);
  const shown = modelTask.value;
  const toIncident = () => route.transitionTo('~incidents.show');

  const abandonTask = useTask({ policy: 'drop' }, function* ({ id }: Incident) {
    const isSure = yield* confirm.ask({
      title: 'Abandon this incident?',
      message: 'It leaves all lists. Only its own page can open it again.',
      confirmLabel: 'Abandon',
      isDestructive: true,
    });
    if (!isSure) return;

    // Changes a light copy, because saving the incident would also save everything that the user has typed in the form.
    const copy = yield* store.find('incident.report.incident', id);
    if (yield* trySave(copy, { status: 'abandoned' })) {
      route.transitionTo(familyOf(route.routeName)?.afterAbandon ?? '~incidents.show');
    }
  });

  return (
    <PageLayout
      title="Edit Incident"
      icon="incident"
      width="narrow"
      actions={
        shown &&
        shown.status !== 'abandoned' && (
          <Btn icon="ban" onClick={() => abandonTask.start(shown)}>
            Abandon Incident
          </Btn>
        )
      }
    >
      <Loaded from={modelTask}>
        {(incident) => (
          <IncidentForm
            incident={incident}
            chart={incident.jobProductionPlanId && <PlanProduction planId={incident.jobProductionPlanId} />}
            afterSave={toIncident}
            onCancel={toIncident}
          />
        )}
      </Loaded>
    </PageLayout>
  );
});
