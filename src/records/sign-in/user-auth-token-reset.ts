import { boolean, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving it revokes a user's access token. */
export class UserAuthTokenReset extends record('user-auth-token-reset', {
  userId: string,
  isReset: boolean({ readOnly: true }),
}) {}
