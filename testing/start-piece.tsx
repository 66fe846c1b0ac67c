import { AppContext } from '@core/services/use-service';
import { ConflictDetails } from '@features/record-controls/conflicts/conflicting-records';
import { render } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { ErrorDetails } from '@ui/errors/error-details';
import { FlashContainer } from '@ui/flash/flash-container';
import { ConfirmDialog } from '@ui/overlays/confirm-dialog';
import type { ReactNode } from 'react';
import type { ServicesOptions } from './start-services';
import { startSession } from './start-session';

/** Like `startSession`, with `show` to render a piece that needs the server but no screen around it. */
export async function startPiece(options: ServicesOptions = {}) {
  const session = await startSession(options);
  session.app.provide(ErrorDetails, () => new ConflictDetails(session.app));

  const wrapper = ({ children }: { children: ReactNode }) => (
    <AppContext value={session.app}>
      {children}
      <FlashContainer />
      <ConfirmDialog />
    </AppContext>
  );

  return { ...session, show: (view: ReactNode) => render(view, { wrapper }), user: userEvent.setup() };
}
