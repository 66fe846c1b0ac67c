import { lazy } from '@core/reactive/lazy';
import { belongsTo, number } from '@core/store/fields';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

export class MaterialUnitOfMeasureQuantity extends record('material-unit-of-measure-quantity', {
  quantity: number,
  materialTransaction: belongsTo('material-transaction', { inverse: 'materialUnitOfMeasureQuantities' }),
  unitOfMeasure: belongsTo('unit-of-measure'),
}) {
  get unitOfMeasureName(): Maybe<string> {
    return this.unitOfMeasure?.name;
  }

  @lazy get rollbackTask() {
    return task(this, function* (): Flow {
      const { isNew } = this;
      this.rollback();
      if (isNew) return;

      yield* this.reloadRelationship('materialTransaction');
      yield* this.reloadRelationship('unitOfMeasure');
    });
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      materialTransaction: validates.presence(),
      unitOfMeasure: validates.presence(),
      quantity: validates.presence(),
    }));
  }
}
