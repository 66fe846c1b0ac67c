import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import type { BaseModel } from '../records/base-model';
import { type ModelTask, modelTask } from './model-task';
import { rollbackOnDeactivate, type ShowRoute } from './record-behaviours';

/**
 * Makes the route of an edit form: `export const EditJobSiteRoute = editRouteOf(JobSiteRoute)`. The form edits the record
 * that `JobSiteRoute` has loaded. Unsaved edits are dropped when the user leaves. `behaviours` adds guards or a layout.
 */
export function editRouteOf<Item extends BaseModel>(
  Show: ShowRoute<Item>,
  behaviours: readonly Behaviour[] = [],
) {
  return class EditRoute extends Route {
    override behaviours = [rollbackOnDeactivate(), ...behaviours];

    override modelTask: ModelTask<Item> = modelTask(this, () => this.enclosing(Show).modelTask.wait());
  };
}
