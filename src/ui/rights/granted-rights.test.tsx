import { AppContext } from '@core/services/use-service';
import { rightsLabels } from '@session/rights/rights-labels';
import { act, render } from '@testing-library/react';
import { startSession } from '@testing/start-session';
import type { ComponentProps } from 'react';
import { expect, test } from 'vitest';
import { GrantedRights } from './granted-rights';

type Session = Awaited<ReturnType<typeof startSession>>;

function draw({ app }: Session, props: Omit<ComponentProps<typeof GrantedRights>, 'children'>): HTMLElement {
  return render(
    <AppContext value={app}>
      <GrantedRights {...props}>Invoice</GrantedRights>
    </AppContext>,
  ).container;
}

test('the content follows the right, and gives way to who has it', async () => {
  const session = await startSession();
  const view = draw(session, { granted: ['isUserBranchManager'] });
  expect(view.textContent).toBe('Invoice');

  act(session.sessionUser.toggleIsShowingAsNonAdmin);
  expect(view.textContent).toBe('Requires Admin or Branch Manager');
});

test('rights that share a label name it once, or not at all when asked not to', async () => {
  const session = await startSession({ as: 'driver' });
  const granted = ['isUserBranchManager', 'canUserViewCustomerInvoice'] as const;

  expect(draw(session, { granted }).textContent).toBe('Requires Admin or Branch Manager');
  expect(draw(session, { granted, highlightPermission: false })).toBeEmptyDOMElement();
});

test("a record's own verdict grants a right; one without a label is reported", async () => {
  const session = await startSession({ as: 'driver' });
  const resolver = rightsLabels({ app: session.app, currentUserCanApprove: true });

  expect(draw(session, { granted: ['canUserViewCostCodes'], resolver }).textContent).toBe('Invoice');
  expect(session.errorReports.reports).toMatchObject([
    { message: 'Unable to dereference label for granted rights: canUserViewCostCodes' },
  ]);
});
