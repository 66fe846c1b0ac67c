import { spawn } from '@core/tasks/spawn';
import { loadSessionUser } from '@session/user/load-session-user';
import { SessionUser } from '@session/user/session-user';
import { type ServicesOptions, startServices } from './start-services';

/** Like `startServices`, with the session user loaded: for a record or a service that asks who is signed in. */
export async function startSession(options: ServicesOptions = {}) {
  const services = await startServices(options);
  const sessionUser = services.app.use(SessionUser);

  await spawn(sessionUser, () => loadSessionUser(services.app));
  await sessionUser.membershipOptions.wait();

  return { ...services, sessionUser };
}
