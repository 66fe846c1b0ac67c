import { AppContext } from '@core/services/use-service';
import { act, render } from '@testing-library/react';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
import { ForBranchManagers } from './for-branch-managers';

test('an administrator who turns their rights off reads who may use the content, or sees nothing', async () => {
  const { app, sessionUser } = await startSession();
  const draw = (highlightPermission?: boolean) =>
    render(
      <AppContext value={app}>
        <ForBranchManagers highlightPermission={highlightPermission}>Invoice</ForBranchManagers>
      </AppContext>,
    ).container;

  const [explained, hidden] = [draw(), draw(false)];
  expect([explained.textContent, hidden.textContent]).toEqual(['Invoice', 'Invoice']);

  act(sessionUser.toggleIsShowingAsNonAdmin);
  expect(explained.textContent).toBe('Requires Admin or Branch Manager');
  expect(hidden).toBeEmptyDOMElement();
});
