import { AppContext } from '@core/services/use-service';
import { render } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { FlashContainer } from '@ui/flash/flash-container';
import { createKitApp } from '@ui/gallery/create-kit-app';
import { ConfirmDialog } from '@ui/overlays/confirm-dialog';
import type { ReactNode } from 'react';
import { onTestFinished } from 'vitest';

/** Renders a piece of the kit with no server behind it. Returns the application and its stand-ins too. */
export function renderKit(view: ReactNode) {
  const kit = createKitApp();
  onTestFinished(() => kit.app.destroy());

  const wrapper = ({ children }: { children: ReactNode }) => (
    <AppContext value={kit.app}>
      {children}
      <FlashContainer />
      <ConfirmDialog />
    </AppContext>
  );

  return { ...kit, ...render(view, { wrapper, reactStrictMode: true }), user: userEvent.setup() };
}
