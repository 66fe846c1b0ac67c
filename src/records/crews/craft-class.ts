import { belongsTo, boolean, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class CraftClass extends record('craft-class', {
  name: string,
  code: string,
  isValidForDrivers: boolean,
  craft: belongsTo('craft', { sync: true }),
  laborers: hasMany('laborer', { inverse: 'craftClass', sync: true }),
}) {
  get label(): string {
    return `${this.craft?.name ?? ''} - ${this.name ?? ''}`;
  }
}
