import { Client } from '@app/client';
import { type ClientOptions, provideClient } from '@app/provide-client';
import { startClient } from '@app/start-client';
import { Router } from '@core/router/router';
import { act, render } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { PageForms } from '@ui/forms/page-forms';
import { type ServicesOptions, startServices } from './start-services';

export interface AppOptions extends ServicesOptions, Pick<ClientOptions, 'mounts'> {
  /** The first address, such as "/browse/branches/1". */
  at?: string;
  /** If false, each view is drawn once, as in production. */
  isStrict?: boolean;
}

/** The whole client, drawn, against its own demo server. The first screen is there; its data may still be loading. */
export async function startApp({ at = '/', isStrict = true, mounts, provide, ...options }: AppOptions = {}) {
  const services = await startServices({
    ...options,
    provide(app) {
      provideClient(app, { address: at, mounts });
      provide?.(app);
    },
  });

  const { app } = services;
  const router = app.use(Router);

  render(<Client app={app} />, { reactStrictMode: isStrict });
  await act(async () => {
    await startClient(app);
    await router.settled();
  });

  /** Opens an address, as a link does. Unsaved edits of an open form are dropped. */
  const visit = (address: string) =>
    act(() => {
      app.use(PageForms).giveUp();
      router.visit(address);
      return router.settled();
    });

  return { ...services, router, visit, user: userEvent.setup() };
}
