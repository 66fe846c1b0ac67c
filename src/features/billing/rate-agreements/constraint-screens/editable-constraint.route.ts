import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { requireEditable } from '@data/loading/record-behaviours';
import { ConstraintRoute } from './constraint.route';

export class EditableConstraintRoute extends Route {
  override behaviours = [
    requireEditable(ConstraintRoute, function* (constraint): Flow<boolean> {
      const owner = yield* constraint.load('constrained');

      return Boolean(owner?.isA('rate-agreement') && (yield* owner.isEditableTask.wait()));
    }),
  ];
}
