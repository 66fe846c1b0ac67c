import { belongsTo, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

/** A named place where a branch's machines are picked up or dropped. */
export class EquipmentMovementRequirementLocation extends record('equipment-movement-requirement-location', {
  name: string,
  latitude: string({ sentWith: 'position' }),
  longitude: string({ sentWith: 'position' }),
  broker: belongsTo('broker'),
  originEquipmentMovementRequirements: hasMany('equipment-movement-requirement', { inverse: 'origin' }),
  destinationEquipmentMovementRequirements: hasMany('equipment-movement-requirement', {
    inverse: 'destination',
  }),
  stops: hasMany('equipment-movement-stop', { inverse: 'location' }),
}) {
  get coordinates(): [latitude: Maybe<string>, longitude: Maybe<string>] {
    return [this.latitude, this.longitude];
  }
}
