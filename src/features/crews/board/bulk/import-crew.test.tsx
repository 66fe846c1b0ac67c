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

test('the open positions of copied plans are filled from another plan', async () => {
  const { app, demo } = await startApp({ at: '/browse/branches/1/customers/1/job-sites' });
  const user = userEvent.setup();
  const site = demo.db.get('job-sites', 1);
  const source = addPlan(site, { 'start-on': '2031-05-12', 'job-name': 'Elm Court' });
  const copies = ['2031-05-13', '2031-05-14'].map((day) => addPlan(site, { 'start-on': day }));
  const [laborer] = demo.db.where('laborers', {});
  for (const [plan, resource] of [[source, laborer], ...copies.map((copy) => [copy, null])])
    demo.db.add('labor-requirements', {
      'job-production-plan': plan,
      'resource-classification': laborer?.one('labor-classification'),
      resource,
    });

  const board = new CrewBoard(app, {
    screen: app.use(Router).screenFor(`${CUSTOMER}.board`, CrewBoardScreen),
    customerId: '1',
  });
  const plans = await Promise.all(copies.map(({ id }) => app.use(Store).find(CREW_PLAN, id)));
  render(
    <AppContext value={app}>
      <CrewBoardContext value={board}>
        <ImportCrew plans={plans} onClose={vi.fn()} />
      </CrewBoardContext>
    </AppContext>,
  );

  await user.click(await screen.findByRole('radio', { name: 'Latest' }));
  await user.click(await screen.findByText(/Elm Court/));
  await user.click(screen.getByRole('button', { name: 'Copy 1 Requirement' }));

  await waitFor(() =>
    expect(
      copies.map((copy) => copy.many('labor-requirements').map((place) => place.one('resource'))),
    ).toEqual([[laborer], [laborer]]),
  );
  // Otherwise, the plans would not show them.
  expect(copies.every((copy) => copy.flag('is-managing-crew-requirements'))).toBe(true);
});
