import { endpoint } from '@demo/engine/endpoint';

/** Whose token this is; during a masquerade, who is acted as. */
export const sessionUser = endpoint('GET', '/v1/users/me', ({ user, signedInUser, respondWith }) =>
  respondWith(user, {
    masquerading: user !== signedInUser,
    'current-user-id': user.id,
    'masquerading-name': user === signedInUser ? null : user.text('name'),
  }),
);
