import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { isPresent } from '@lib/values/presence';

export class BusinessUnit extends record('business-unit', {
  companyName: string,
  /** The unit's id in the branch's own systems. */
  externalId: string,
  broker: belongsTo('broker'),
}) {
  get displayName(): string {
    return `${this.companyName ?? ''} ${isPresent(this.externalId) ? `(${this.externalId})` : ''}`;
  }
}
