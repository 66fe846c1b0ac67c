import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

export class ActionItemTeamMember extends record('action-item-team-member', {
  isResponsiblePerson: boolean,
  actionItem: belongsTo('action-item'),
  user: belongsTo('user'),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ actionItem: validates.presence(), user: validates.presence() }));
  }

  get userName(): Maybe<string> {
    return this.user?.name;
  }
}
