import type { RecordClass } from '@core/store/declaration';
import { LoginCodeRedemption } from '@records/sign-in/login-code-redemption';
import { LoginCodeRequest } from '@records/sign-in/login-code-request';
import { MaterialTransactionSource } from '@records/tickets/material-transaction-source';
import { User } from '@records/users/user';

/**
 * The types that signing in and loading the session need, and the abstract types that they are members of.
 * They are part of start-up; all others are one chunk that is fetched behind the sign-in screen.
 */
export const SESSION_RECORD_TYPES: readonly RecordClass[] = [
  LoginCodeRequest,
  LoginCodeRedemption,
  MaterialTransactionSource,
  User,
];
