import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, it } from 'vitest';
import { JobNumberEditor, RawJobNumberEditor } from './job-editors';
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
