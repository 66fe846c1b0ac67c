import { createHash } from 'node:crypto';
import type { Row, Rows } from '../database/row';

/** Derived and not stored, so that users stay signed in when the server restarts. */
export function accessTokenOf(user: Row, loginCode: string): string {
  const proof = createHash('sha256').update([user.id, user.number('_token-resets'), loginCode].join(':'));
  return `${user.id}.${proof.digest('hex').slice(0, 32)}`;
}

export function revokeAccessToken(user: Row): void {
  user.set({ '_token-resets': user.number('_token-resets') + 1 });
}

export function ownerOfAccessToken(db: Rows, token: string, loginCode: string): Row | undefined {
  const user = db.find('users', token.split('.')[0] ?? '');
  return user && accessTokenOf(user, loginCode) === token ? user : undefined;
}
