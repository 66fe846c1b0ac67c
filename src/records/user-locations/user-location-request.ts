import type { ErrorObject } from '@core/errors/server-error';
import { lazy } from '@core/reactive/lazy';
import { belongsTo } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

/** Saving it has the server ask a user's phone for a fresh position. */
export class UserLocationRequest extends record('user-location-request', {
  user: belongsTo('user'),
  createdBy: belongsTo('user', { readOnly: true }),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ user: validates.presence() }));
  }
}

/** Whether a request was refused because that user was asked a moment ago. Only the wording tells. */
export function isTooSoon(errors: Maybe<readonly ErrorObject[]>): boolean {
  return !!errors?.some(({ title }) => title?.includes('cannot have multiple requests within'));
}
