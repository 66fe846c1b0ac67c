import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, hasMany, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { withoutDeleted } from '../action-items/without-deleted';

export class RootCause extends record(
  'root-cause',
  {
    title: string,
    description: string,
    isTriaged: boolean({ default: false }),
    incident: belongsTo('incident', { polymorphic: true }),
    /** The cause that this one explains. */
    rootCause: belongsTo('root-cause'),
    allActionItems: hasMany('action-item', { inverse: 'rootCause', key: 'action-items' }),
  },
  { is: ['action-item-source'] },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      title: validates.presence(),
      incident: validates.belongsTo({ allowBlank: true }),
    }));
  }

  get actionItems(): RecordOf<'action-item'>[] {
    return withoutDeleted(this.allActionItems);
  }
}
