import type { RecordClass } from '@core/store/declaration';
import { LoginCodeRedemption } from '@records/sign-in/login-code-redemption';
import { LoginCodeRequest } from '@records/sign-in/login-code-request';

/**
 * The record types that signing in needs. They load with the client. All others are one chunk, which loads behind the sign-in
 * screen, and before any page opens.
 */
export const SESSION_RECORD_TYPES: readonly RecordClass[] = [LoginCodeRequest, LoginCodeRedemption];
