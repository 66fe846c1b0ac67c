import { boolean, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one ends a user's access token, so they must sign in again. */
export class UserAuthTokenReset extends record('user-auth-token-reset', {
  userId: string,
  isReset: boolean({ readOnly: true }),
}) {}
