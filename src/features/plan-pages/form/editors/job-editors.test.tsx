import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { expect, it } from 'vitest';
import { JobNumberEditor, JobSiteEditor, RawJobNumberEditor } from './job-editors';
import { ReferenceData } from './reference-data';

it('stores the job numbers of tickets without the blanks and repeats of a typed list', async () => {
  const { user, demo, store, show } = await startPiece({ as: 'planner' });
  show(<RawJobNumberEditor plan={await store.find('job-production-plan', '1')} />);

  await user.clear(screen.getByRole('textbox'));
  await user.type(screen.getByRole('textbox'), 'A12, B 7 ,, A12,{Enter}');

  await waitFor(() => expect(demo.db.get('job-production-plans', 1).text('raw-job-number')).toBe('A12,B 7'));
  expect(screen.getByRole('textbox')).toHaveValue('A12,B 7');
});

it('stores a pasted job number without its blanks, and names the reference data that is still required', async () => {
  const { user, demo, store, show } = await startPiece({ as: 'planner' });
  const row = demo.db.get('job-production-plans', 1);
  row.set({ 'reference-data': { po: '17' } });
  demo.db.get('broker-settings', 1).set({ 'plan-required-reference-data-fields': ['po', 'lot'] });
  const plan = await store.find('job-production-plan', '1', { include: 'customer' });
  show(
    <>
      <JobNumberEditor plan={plan} />
      <ReferenceData plan={plan} />
    </>,
  );

  await screen.findByText('Still required: lot.');
  await user.clear(screen.getByRole('textbox'));
  await user.type(screen.getByRole('textbox'), 'J-1 {Enter}');
  await waitFor(() => expect(row.text('job-number')).toBe('J-1'));
});

it('a key of the reference data that the settings know is stored as they spell it', async () => {
  const { user, demo, store, show } = await startPiece({ as: 'planner' });
  const row = demo.db.get('job-production-plans', 1);
  row.set({ 'reference-data': {} });
  demo.db.get('broker-settings', 1).set({ 'plan-required-reference-data-fields': ['po number'] });
  show(<ReferenceData plan={await store.find('job-production-plan', '1', { include: 'customer' })} />);

  await screen.findByText('Still required: po number.');
  await user.click(screen.getByRole('button', { name: 'Add Reference' }));
  await user.type(screen.getByRole('textbox', { name: 'Key' }), 'PO Number');
  await user.type(screen.getByRole('textbox', { name: 'Value' }), '17');
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() => expect(row.get('reference-data')).toEqual({ 'po number': '17' }));
  expect(screen.queryByText(/Still required/)).toBeNull();
});

it('a job site that could not be saved does not replace the one that was picked and saved since', async () => {
  const { user, demo, store, show } = await startPiece({ as: 'planner' });
  const [, second] = ['Elm Street', 'Oak Street'].map((name) =>
    demo.db.add('job-sites', { name, customer: 1 }),
  );
  const plan = await store.find('job-production-plan', '1', { include: 'customer,job-site' });
  demo.faults.add({ method: 'PATCH', path: '/v1/job-production-plans/1', drop: true, times: 2 });

  const { rerender } = show(<JobSiteEditor plan={plan} />);
  await pickOption(user, 'Job site', 'Elm Street');
  await screen.findByText('Not saved');
  rerender(null);
  await screen.findByText('Not saved: Job site');

  rerender(<JobSiteEditor plan={plan} />);
  await pickOption(user, 'Job site', 'Oak Street');
  await waitFor(() => expect(plan.jobSiteId).toBe(second?.id));
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull());
});
