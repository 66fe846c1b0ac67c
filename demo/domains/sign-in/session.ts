import { endpoint } from '@demo/engine/endpoint';

/** Returns the signed-in user. During a masquerade, it returns the user whom they act as. */
export const sessionUser = endpoint('GET', '/v1/users/me', ({ user, signedInUser, respondWith }) =>
  respondWith(user, {
    masquerading: user !== signedInUser,
    'current-user-id': user.id,
    'masquerading-name': user === signedInUser ? null : user.text('name'),
  }),
);
