import { Outlet } from '@core/router/outlet';
import { routeView } from '@core/router/route-view';
import { RecordTypeLoader } from '@data/store/record-type-loader';
import { useEffect } from 'react';
import { SignInPage } from '../sign-in-page';
import { LoginRoute } from './login.route';

const FETCH_AHEAD_AFTER_MS = 500;

export const LoginView = routeView(LoginRoute, function Login({ route }) {
  // The rest of the client arrives while the user types. Should that fail, signing in asks again and says so.
  useEffect(() => {
    const fetchAhead = () =>
      route
        .use(RecordTypeLoader)
        .loadAll()
        .catch(() => undefined);
    const timer = setTimeout(fetchAhead, FETCH_AHEAD_AFTER_MS);

    return () => clearTimeout(timer);
  }, [route]);

  return (
    <SignInPage>
      <Outlet />
    </SignInPage>
  );
});
