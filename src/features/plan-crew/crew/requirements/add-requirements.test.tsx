import { useViewState } from '@core/views/use-view-state';
import { addMove } from '@demo/domains/equipment-moves/add-trip';
import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startWithPlan } from '@testing/start-with-plan';
import { assert, expect, test, vi } from 'vitest';
import { AddRequirements } from './add-requirements';
import { CrewRequirements } from './crew-requirements';
import { CrewSection } from './crew-section';

test('a position is added once, also if its response was lost', async () => {
  const { row, plan, demo, show, user } = await startWithPlan();
  const holders = () => row.many('labor-requirements').map((each) => each.one('resource')?.text('nickname'));
  demo.db.add('laborers', {
    user: 1,
    organization: row.one('customer'),
    nickname: 'Ada',
    'labor-classification': demo.db.where('labor-classifications', { name: 'Laborer' })[0],
  });
  const Host = () => (
    <AddRequirements
      section={useViewState(CrewSection, { plan, resourceType: 'labor' })}
      onClose={vi.fn<() => void>()}
    />
  );
  show(<Host />);

  const ada = within(
    await waitFor(() => screen.getByText('Ada').closest('li') ?? expect.fail('Ada is not listed')),
  );
  demo.faults.add({ method: 'POST', path: '/v1/labor-requirements', drop: 'response', times: 2 });
  await user.click(ada.getByRole('button'));
  await ada.findByText('On this plan');
  expect(holders()).toEqual(['Ada']);

  await pickOption(user, 'Classification', 'Flagger');
  await user.click(screen.getByRole('button', { name: 'Add Unassigned' }));
  await waitFor(() => expect(holders()).toEqual(['Ada', undefined]));
  await waitFor(() => expect(screen.getByRole('button', { name: 'Add Unassigned' })).toBeEnabled());
  expect(screen.queryByRole('alert')).toBeNull();
});

test('somebody whom a colleague has added while the form was open can join the crew', async () => {
  const { clock, row, plan, demo, show, user } = await startWithPlan();
  show(<CrewRequirements plan={plan} resourceType="labor" />);

  await user.click(await screen.findByRole('button', { name: 'Add Labor' }));
  await screen.findByRole('list', { name: 'Resources' });
  await user.click(screen.getByRole('button', { name: 'Done' }));

  demo.db.add('laborers', {
    user: 1,
    organization: row.one('customer'),
    nickname: 'Ada',
    'labor-classification': 1,
  });
  clock.advance(6 * 60_000);
  await user.click(screen.getByRole('button', { name: 'Add Labor' }));
  await screen.findByText('Ada');
});

test('a machine says when its lowboy comes, if the crew starts before that', async () => {
  const { row, plan, demo, show } = await startWithPlan();
  const { db } = demo;
  const [late, inTime] = [1, 2].map((resource) =>
    db.add('equipment-requirements', {
      'job-production-plan': row,
      resource,
      'resource-classification': db.get('equipments', resource).one('equipment-classification'),
    }),
  );
  assert(late && inTime);
  const start = late.text('start-at-effective');
  addMove(inTime, start);
  addMove(late, start).set({ 'destination-at-max': db.calendar.minutesAfter(30, start) });
  show(<CrewRequirements plan={plan} resourceType="equipment" />);

  expect(await screen.findAllByText(/^Lowboy by /)).toHaveLength(1);
});
