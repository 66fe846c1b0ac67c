import type { RecordClass } from '@core/store/declaration';
import { LoginCodeRedemption } from '@records/sign-in/login-code-redemption';
import { LoginCodeRequest } from '@records/sign-in/login-code-request';

/**
 * The types that signing in needs. They are part of start-up; all others are one chunk, which is
 * fetched behind the sign-in screen and awaited with the session user.
 */
export const SESSION_RECORD_TYPES: readonly RecordClass[] = [LoginCodeRequest, LoginCodeRedemption];
