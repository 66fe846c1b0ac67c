import { Router } from '@core/router/router';
import { AppContext } from '@core/services/use-service';
import { Store } from '@data/store/store';
import { addPlan } from '@demo/domains/plans/add-plan';
import { CREW_PLAN } from '@features/crews/crew-plans/crew-plan-filters';
import { CUSTOMER } from '@session/navigation/perspectives';
import { render, screen, waitFor } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { startApp } from '@testing/start-app';
import { expect, test, vi } from 'vitest';
import { CrewBoard } from '../board';
import { CrewBoardContext } from '../board-context';
import { CrewBoardScreen } from '../crew-board-screen';
import { ImportCrew } from './import-crew';

test("a single plan's open positions can be filled from another plan", async () => {
  const { app, demo } = await startApp({ at: '/browse/branches/1/customers/1/job-sites' });
  const user = userEvent.setup();
  const site = demo.db.get('job-sites', 1);
  const [target, source] = ['Oak Lane', 'Elm Court'].map((name) =>
    addPlan(site, { 'start-on': '2031-05-12', 'job-name': name }),
  );
  const [laborer] = demo.db.where('laborers', {});
  for (const [plan, resource] of [
    [target, null],
    [source, laborer],
  ])
    demo.db.add('labor-requirements', {
      'job-production-plan': plan,
      'resource-classification': laborer?.one('labor-classification'),
      resource,
    });

  const board = new CrewBoard(app, {
    screen: app.use(Router).screenFor(`${CUSTOMER}.board`, CrewBoardScreen),
    customerId: '1',
  });
  const plan = await app.use(Store).find(CREW_PLAN, target?.id ?? '');
  render(
    <AppContext value={app}>
      <CrewBoardContext value={board}>
        <ImportCrew plans={[plan]} onClose={vi.fn()} />
      </CrewBoardContext>
    </AppContext>,
  );

  await user.click(await screen.findByText(/Elm Court/));
  await user.click(screen.getByRole('radio', { name: 'Fill Open Ones' }));

  await user.click(screen.getByRole('button', { name: 'Assign 1 Requirement' }));

  await waitFor(() => expect(target?.many('labor-requirements.resource')).toEqual([laborer]));
  // Otherwise, the plan would not show them.
  expect(target?.flag('is-managing-crew-requirements')).toBe(true);
});
