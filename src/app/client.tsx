import { Router } from '@core/router/router';
import type { App } from '@core/services/app';
import { AppContext, useService } from '@core/services/use-service';
import { FailureViewContext } from '@core/views/error-boundary';
import { Translated } from '@platform/translation/translated';
import { FlashContainer } from '@ui/flash/flash-container';
import { ConfirmDialog } from '@ui/overlays/confirm-dialog';
import { PullToRefreshIndicator } from '@ui/phone/pull-to-refresh-indicator';
import { observer } from 'mobx-react-lite';
import { lazy, Suspense } from 'react';
import { RouterProvider } from 'react-aria-components';
import { Frame } from './frame/frame';
import { ExpiredSession } from './start-up/expired-session';
import { ScreenFailure } from './start-up/screen-failure';
import { useDocumentState } from './start-up/use-document-state';

/** The whole client, inside the providers that its views need. */
export function Client({ app }: { app: App }) {
  return (
    <AppContext value={app}>
      <FailureViewContext value={ScreenFailure}>
        <Root />
      </FailureViewContext>
    </AppContext>
  );
}

// Loaded only when it is needed, because few sessions end while somebody is working.
const SignInAgain = lazy(async () => ({ default: (await import('./start-up/sign-in-again')).SignInAgain }));

const Root = observer(function Root() {
  const router = useService(Router);
  const { contactMethod, giveUp } = useService(ExpiredSession);
  useDocumentState();

  // React Aria passes all links within this origin to this function. Only those that begin with "#" are routes of ours.
  const navigate = (href: string) => (href.startsWith('#') ? router.visit(href) : location.assign(href));

  return (
    <RouterProvider navigate={navigate}>
      <Frame />
      <PullToRefreshIndicator />
      <Translated>
        <FlashContainer />
        <ConfirmDialog />
        {contactMethod && (
          <Suspense>
            <SignInAgain contactMethod={contactMethod} onClose={giveUp} />
          </Suspense>
        )}
      </Translated>
    </RouterProvider>
  );
});
