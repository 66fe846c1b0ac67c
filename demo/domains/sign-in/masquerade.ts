import { endpoint } from '@demo/engine/endpoint';
import { forbidden, invalid } from '@demo/engine/refusal';

export const startMasquerade = endpoint(
  'POST',
  '/v1/users/:id/masquerade',
  ({ db, params, signedInUser }) => {
    if (!signedInUser.flag('is-admin')) throw forbidden();

    const user = db.find('users', params.id ?? '');
    if (!user) throw invalid({ user: 'must exist' });

    signedInUser.set({ '_acting-as': user.id });
    return new Response(null, { status: 204 });
  },
);

export const endMasquerade = endpoint('DELETE', '/v1/users/me/masquerade', ({ signedInUser }) => {
  signedInUser.set({ '_acting-as': null });
  return new Response(null, { status: 204 });
});
