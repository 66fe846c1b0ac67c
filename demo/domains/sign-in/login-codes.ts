import type { Row, Rows } from '@demo/database/row';
import { accessTokenOf, revokeAccessToken } from '@demo/engine/access-token';
import { forbidden, invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';

/** No code is sent anywhere: it is always the one in `DEMO_LOGIN_CODE`. */
export const loginCodeRequests = resource('login-code-requests', {
  isPublic: true,
  isVisible: () => false,
  required: ['contact-method'],

  onCreate(request, { db }) {
    const user = userWithContact(db, request.text('contact-method'));
    request.set({ result: user ? 'sent' : 'not_sent', '_user-id': user?.id });
  },
});

export const loginCodeRedemptions = resource('login-code-redemptions', {
  isPublic: true,
  isVisible: () => false,
  required: ['code'],

  onCreate(redemption, { db, loginCode }) {
    const request = db
      .where('login-code-requests', { 'device-id': redemption.get('device-id'), result: 'sent' })
      .at(-1);
    const user = request && db.find('users', request.text('_user-id'));
    if (!user || redemption.text('code') !== loginCode) throw invalid({ code: 'is not valid' });

    request.remove();
    redemption.set({ 'auth-token': accessTokenOf(user, loginCode) });
  },
});

export const authTokenResets = resource('user-auth-token-resets', {
  onCreate(reset, { db, user }) {
    const owner = db.find('users', reset.text('user-id'));
    if (!owner) throw invalid({ 'user-id': 'must name a user' });
    if (owner !== user && !user.flag('is-admin')) throw forbidden();

    revokeAccessToken(owner);
    reset.set({ 'is-reset': true });
  },
});

/** Finds the user with an e-mail address, in upper or lower case, or with a mobile number in any layout. */
export function userWithContact(db: Rows, contact: string): Row | undefined {
  const comparable = (text: string) =>
    text.includes('@') ? text.trim().toLowerCase() : text.replaceAll(/\D/g, '').slice(-10);

  const wanted = comparable(contact);
  if (wanted === '') return undefined;

  return db
    .all('users')
    .find((user) => ['email-address', 'mobile-number'].some((key) => comparable(user.text(key)) === wanted));
}
