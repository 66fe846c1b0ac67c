import { belongsTo, boolean, meta, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { isPresent } from '@lib/values/presence';

export class DeveloperCertifiedWeigher extends record('developer-certified-weigher', {
  number: string,
  isActive: boolean({ default: true }),
  developer: belongsTo('developer', { inverse: 'developerCertifiedWeighers' }),
  user: belongsTo('user'),
  meta: meta<{ can_delete: boolean }>(),
}) {
  get displayName(): string {
    const number = isPresent(this.number) ? `(${this.number})` : '';
    return `${this.user?.name ?? ''} ${number} | ${this.developer?.name ?? ''}`;
  }
}
