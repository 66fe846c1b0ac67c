import type { ErrorObject } from '@core/errors/server-error';
import { lazy } from '@core/reactive/lazy';
import { belongsTo } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

/** Saving one asks the server for a new position from a user's phone. */
export class UserLocationRequest extends record('user-location-request', {
  user: belongsTo('user'),
  createdBy: belongsTo('user', { readOnly: true }),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ user: validates.presence() }));
  }
}

/** Whether the server has refused because the user was asked a moment ago. Only the text of the error tells. */
export function isTooSoon(errors: Maybe<readonly ErrorObject[]>): boolean {
  return !!errors?.some(({ title }) => title?.includes('cannot have multiple requests within'));
}
