import { Route } from '@core/router/route';
import { modelTask, type ModelTask } from '@data/loading/model-task';
import type { MaterialType } from '@records/materials/material-type';
import { leadOn } from '@session/navigation/lead-on';
import { MaterialTypeRoute } from './material-type.route';

export class DeleteTypeRoute extends Route {
  override modelTask: ModelTask<MaterialType> = modelTask(this, function* () {
    const type = yield* this.enclosing(MaterialTypeRoute).modelTask.wait();
    if (type.canDelete) return type;

    const notice = { type: 'warning', message: 'Material Type cannot be deleted.' } as const;
    return yield* leadOn(this, '~material-types.show', { notice });
  });
}
