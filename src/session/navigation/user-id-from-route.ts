import type { Params } from '@core/router/route-name';

/** The user whose pages an address names, where "me" stands for whoever is signed in. */
export function userIdFromRoute(
  route: { params: Params } | undefined,
  sessionUser: { userId: string | null },
): string | null {
  const id = route?.params.user_id;
  return id === 'me' ? sessionUser.userId : (id ?? null);
}
