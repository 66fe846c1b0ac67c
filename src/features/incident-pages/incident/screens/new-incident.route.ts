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
  /** The type, in short, such as "safety". */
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

  /**
   * Opens the saved incident. The server splits an incident of a shift that was reported on a plan. This opens its first part.
   */
  open(incident: Incident): void {
    const isSplit =
      this.family?.subject === 'job-production-plan' && incident.tenderJobScheduleShiftAsSubjectId;
    // The response has only the ids of the parts.
    const [firstPart] = isSplit ? incident.idsOf('children') : [];

    this.transitionTo('~incidents.show', { params: { incident_id: firstPart ?? incident.id } });
  }
}
