import type { Params } from '@core/router/route-name';

/** Returns the id of the user whose pages an address names. "me" stands for the signed-in user. */
export function userIdFromRoute(
  route: { params: Params } | undefined,
  sessionUser: { userId: string | null },
): string | null {
  const id = route?.params.user_id;
  return id === 'me' ? sessionUser.userId : (id ?? null);
}
