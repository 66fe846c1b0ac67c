import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import { modelTask, type ModelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { INCIDENT_SHOW_INCLUDES } from '@records/incidents/incident';
import { incidentTitle } from '@records/incidents/incident-title';
import { pageTitle } from '@session/layout/title-bar';
import { SessionUser } from '@session/user/session-user';
import type { Incident } from '../page/incident-props';
import { familyOf } from './incident-family';

/** Loads the incident once for its page and its form. */
export class IncidentRoute extends Route {
  override behaviours = [
    pageTitle(
      () => `Incident #${this.param('incident_id')}`,
      () => (this.modelTask.value ? incidentTitle(this.modelTask.value) : 'Incident'),
    ),
  ];

  override modelTask: ModelTask<Incident> = modelTask(this, function* (): Flow<Incident> {
    // Waits for the user's memberships. Outside an organization's pages, only they say whether the user may edit.
    if (!familyOf(this.routeName)) yield* settled(this.use(SessionUser).membershipOptions.wait());

    try {
      return yield* this.use(Store).find('incident', this.param('incident_id'), {
        reload: true,
        include: INCIDENT_SHOW_INCLUDES,
        ...(familyOf(this.routeName)?.subject === 'broker' && {
          meta: { incidents: 'matching_subscriptions' },
        }),
      });
    } catch (failure) {
      this.use(ErrorReports).error('Error querying for incident', failure);
      throw failure;
    }
  });
}
