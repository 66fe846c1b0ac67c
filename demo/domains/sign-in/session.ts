import { endpoint } from '@demo/engine/endpoint';
import { resource } from '@demo/engine/resource';

export const signInFields = resource('users', {
  declares: { attributes: ['name', 'email-address', 'mobile-number', 'is-admin'] },
});

/** Whose token this is; during a masquerade, who is acted as. */
export const sessionUser = endpoint('GET', '/v1/users/me', ({ user, signedInUser, answer }) =>
  answer(user, {
    masquerading: user !== signedInUser,
    'current-user-id': user.id,
    'masquerading-name': user === signedInUser ? null : user.text('name'),
  }),
);
