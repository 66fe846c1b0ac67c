import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { modelTask, type ModelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import type { IncidentSubject } from '@features/incidents/form/incident-form-host';
import type { Incident } from '../page/incident-props';
import { familyOf } from './incident-family';

class NewIncidentScreen extends Screen<NewIncidentRoute> {
  @queryParam() accessor kind = '';
  @queryParam({ type: 'string' }) accessor shift: string | null = null;
  /** The type's short word: "safety". */
  @queryParam({ as: 'incidentType', replace: true }) accessor incidentType = '';
}

export class NewIncidentRoute extends Route {
  readonly family = familyOf(this.routeName);

  override screen = this.screenState(NewIncidentScreen);

  override modelTask: ModelTask<IncidentSubject> = modelTask(this, function* (): Flow<IncidentSubject> {
    if (!this.family) throw new Error(`No incident can be reported at ${this.routeName}`);

    return yield* this.use(Store).find(this.family.subject, this.param(this.family.param));
  });

  override deactivate(): void {
    this.screen.resetQuery('kind', 'shift', 'incidentType');
  }

  /** The server splits a shift's incident that was reported on a plan; then its first part is opened. */
  open(incident: Incident): void {
    const isSplit =
      this.family?.subject === 'job-production-plan' && incident.tenderJobScheduleShiftAsSubjectId;
    // The response names its parts, and does not bring them along.
    const [firstPart] = isSplit ? incident.idsOf('children') : [];

    this.transitionTo('~incidents.show', { params: { incident_id: firstPart ?? incident.id } });
  }
}
