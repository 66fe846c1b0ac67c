import { spawn } from '@core/tasks/spawn';
import { sleep } from '@core/tasks/waits';
import { Fetch } from '@data/persistence/fetch';
import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test, vi } from 'vitest';

test("a position is filled from the plan's page, keeps what was typed through a refusal, and is deleted", async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/job-production-plans/1?openCards=equipment_requirements_section',
  });
  const open = () =>
    demo.db
      .get('job-production-plans', 1)
      .many('labor-requirements')
      .filter((row) => !row.one('resource'));
  const [position] = open();
  const roster = within(await screen.findByRole('list', { name: 'Crew requirements' }));
  demo.db.add('laborers', {
    user: 1,
    organization: 'Customer|1',
    nickname: 'Spare Hand',
    'is-active': true,
    'labor-classification': position?.one('resource-classification'),
  });
  demo.faults.add({
    method: 'PATCH',
    path: '/v1/labor-requirements',
    status: 422,
    detail: 'Locked',
    times: 1,
  });

  await user.click(roster.getByRole('button', { name: 'Flagger' }));
  await user.type(await screen.findByRole('textbox', { name: 'Note' }), 'North end');
  await pickOption(user, 'Assigned', /Spare Hand/);
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByText(/Locked/);
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await user.click(await roster.findByRole('button', { name: 'Spare Hand' }));
  expect([open(), position?.text('note')]).toEqual([[], 'North end']);

  // The server tells a person that they were taken off the plan. It cannot, if the position is deleted with them on it.
  const { length: sentBefore } = demo.requests;
  await user.click(await screen.findByRole('button', { name: 'Delete' }));
  const question = await screen.findByRole('alertdialog', { name: 'Delete 1 requirement?' });
  await user.click(within(question).getByRole('button', { name: 'Delete' }));
  await waitFor(() => expect(screen.queryByText('Spare Hand')).toBeNull());
  expect(demo.db.all('labor-requirements')).not.toContain(position);
  const writes = demo.requests.slice(sentBefore).map(({ method }) => method);
  expect(writes.filter((method) => method !== 'GET')).toEqual(['PATCH', 'DELETE']);
});

test("candidates are offered in the server's order", async () => {
  const { app, user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/job-production-plans/1?openCards=equipment_requirements_section',
  });
  const roster = within(await screen.findByRole('list', { name: 'Crew requirements' }));
  const [first, second, third] = ['Spare A', 'Spare B', 'Spare C'].map((nickname, index) =>
    Number(
      demo.db.add('laborers', {
        user: index + 1,
        organization: 'Customer|1',
        nickname,
        'is-active': true,
        'labor-classification': demo.db.where('labor-classifications', { name: 'Flagger' })[0],
      }).id,
    ),
  );

  await user.click(roster.getByRole('button', { name: 'Flagger' }));
  const select = await screen.findByRole('combobox', { name: 'Assigned' });
  vi.spyOn(app.use(Fetch), 'meta').mockImplementation(() =>
    spawn(app.use(Fetch), function* () {
      yield* sleep(0);
      return [second, third, first];
    }),
  );
  await user.click(select);

  const options = await screen.findAllByRole('option', { name: /^Spare/ });
  expect(options.map((option) => option.textContent)).toEqual(['Spare B', 'Spare C', 'Spare A']);
});
