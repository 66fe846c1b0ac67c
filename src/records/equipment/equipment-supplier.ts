import { belongsTo, meta, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A firm from which a branch rents equipment. */
export class EquipmentSupplier extends record('equipment-supplier', {
  name: string,
  broker: belongsTo('broker'),
  meta: meta<{ current_user_can_destroy: boolean }>(),
}) {
  get currentUserCanDestroy(): boolean | undefined {
    return this.meta.current_user_can_destroy;
  }
}
