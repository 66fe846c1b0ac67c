import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import { modelTask, type ModelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { INCIDENT_REPORT_INCLUDES } from '@records/incidents/report/report-query';
import { leadOn } from '@session/navigation/lead-on';
import { SessionUser } from '@session/user/session-user';
import type { Incident } from '../page/incident-props';
import { IncidentRoute } from './incident.route';

/** Serves links that have only the incident's id. It opens the page under the incident's subject, if there is one. */
export class IncidentLinkRoute extends Route {
  override modelTask: ModelTask<Incident> = modelTask(this, function* (): Flow<Incident> {
    // Waits for the user's memberships, because they decide to which page `showLink` leads.
    yield* settled(this.use(SessionUser).membershipOptions.wait());

    const { showLink } = yield* this.use(Store).find('incident.report.incident', this.param('incident_id'), {
      reload: true,
      include: INCIDENT_REPORT_INCLUDES,
    });
    if (showLink.to && showLink.to !== 'browse.incidents.show')
      yield* leadOn(this, showLink.to, { params: showLink.params });

    return yield* this.enclosing(IncidentRoute).modelTask.wait();
  });
}
