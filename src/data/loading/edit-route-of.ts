import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import type { BaseModel } from '../records/base-model';
import { type ModelTask, modelTask } from './model-task';
import { rollbackOnDeactivate, type ShowRoute } from './record-behaviours';

/**
 * The route of a form that edits the record of the route around it, and drops what was not saved when the user leaves:
 * `export const EditJobSiteRoute = editRouteOf(JobSiteRoute)`. `behaviours` adds guards or a layout.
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
