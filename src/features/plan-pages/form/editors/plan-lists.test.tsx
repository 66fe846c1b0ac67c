import { screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startWithPlan } from '@testing/start-with-plan';
import { expect, test } from 'vitest';
import { ReferenceData } from './reference-data';
import { SafetyRisks } from './safety-risks';
import { TrailerClassifications } from './trailer-classifications';

test('a reference with a known key replaces its value, and removing one leaves the others', async () => {
  const { show, user, plan, row } = await startWithPlan();
  row.set({ 'reference-data': { PO: '1', Permit: 'A-7' } });
  show(<ReferenceData plan={await plan.reload()} />);

  await user.click(screen.getByRole('button', { name: 'Add Reference' }));
  await user.type(await screen.findByRole('textbox', { name: 'Key' }), 'PO');
  await user.type(screen.getByRole('textbox', { name: 'Value' }), '2{Enter}');
  await waitFor(() => expect(row.get('reference-data')).toEqual({ PO: '2', Permit: 'A-7' }));

  await user.click(await screen.findByRole('button', { name: 'Remove Permit' }));
  await waitFor(() => expect(row.get('reference-data')).toEqual({ PO: '2' }));
});

test('a new reference takes its place beside one that a colleague has added meanwhile', async () => {
  const { show, user, plan, row } = await startWithPlan();
  show(<ReferenceData plan={plan} />);
  row.set({ 'reference-data': { Permit: 'A-7' } });

  await user.click(screen.getByRole('button', { name: 'Add Reference' }));
  await user.type(await screen.findByRole('textbox', { name: 'Key' }), 'PO');
  await user.type(screen.getByRole('textbox', { name: 'Value' }), '1{Enter}');

  await waitFor(() => expect(row.get('reference-data')).toEqual({ Permit: 'A-7', PO: '1' }));
});

test('a refused safety risk stays in its field, and is listed once it is stored', async () => {
  const { show, user, plan, demo } = await startWithPlan();
  demo.faults.add({ method: 'POST', status: 422, detail: 'Busy', times: 1 });
  show(<SafetyRisks plan={plan} />);
  const field = screen.getByRole('textbox', { name: 'Risk' });

  await user.type(field, 'Live traffic{Enter}');
  await screen.findByText('Busy');
  expect(screen.queryByText('Live traffic')).toBeNull();

  await user.type(field, '{Enter}');
  await screen.findByText('Live traffic');
  await waitFor(() => expect(field).toHaveValue(''));
  expect(field).toBeValid();
});

test('a suggested safety risk is listed once, and then no longer suggested', async () => {
  const { show, user, plan, row } = await startWithPlan();
  for (const risk of row.many('job-production-plan-safety-risks')) risk.remove();
  show(<SafetyRisks plan={plan} />);

  await user.click(await screen.findByRole('button', { name: 'Suggest Risks' }));
  await user.click(await screen.findByRole('button', { name: /^Add Heat/ }));

  await screen.findByRole('list', { name: 'Safety risks' });
  expect(screen.getAllByText(/^Heat/)).toHaveLength(1);
  expect(row.many('job-production-plan-safety-risks')).toHaveLength(1);
});

test("a trailer's refused limit stays in the open dialog, and is not on the plan", async () => {
  const { show, user, plan, demo, row } = await startWithPlan();
  for (const link of row.many('job-production-plan-trailer-classifications')) link.remove();
  const link = demo.db.add('job-production-plan-trailer-classifications', {
    'job-production-plan': row,
    'trailer-classification': 1,
  });
  demo.faults.add({ method: 'PATCH', status: 422, detail: 'Too heavy', times: 1 });
  show(<TrailerClassifications plan={plan} />);

  await user.click(await screen.findByRole('button', { name: 'Edit trailer classification' }));
  await user.type(await screen.findByRole('textbox', { name: 'Heaviest load' }), '24{Enter}');
  await screen.findByText('Too heavy');
  expect(screen.queryByText(/Up to 24 tons/)).toBeNull();

  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByText(/Up to 24 tons/);
  expect(link.get('explicit-material-transaction-tons-max')).toBe(24);
});

test('whoever deletes a trailer class and leaves at once still reads which trucks are ordered as it', async () => {
  const { app, show, user, demo, row, plan } = await startWithPlan();
  for (const link of row.many('job-production-plan-trailer-classifications')) link.remove();
  demo.db.add('job-production-plan-trailer-classifications', {
    'job-production-plan': row,
    'trailer-classification': 1,
  });
  demo.db.add('job-schedule-shifts', { job: row.one('zombie-job'), 'trailer-classification': 1 });
  const { unmount } = show(<TrailerClassifications plan={plan} />);

  await user.click(await screen.findByRole('button', { name: /^Delete/ }));
  const respond = demo.faults.hold({ method: 'DELETE' });
  await user.click(screen.getByRole('button', { name: 'Confirm Delete' }));
  unmount();
  respond();
  await waitFor(() => expect(flashTexts(app).join()).toMatch(/^Still ordered as .*: 1 shift of this plan/));
});

test('trucks that nobody was asked for take the new trailer class, and others are named', async () => {
  const { app, show, user, demo, row, plan } = await startWithPlan();
  for (const link of row.many('job-production-plan-trailer-classifications')) link.remove();
  const [former, next] = demo.db.all('trailer-classifications');
  demo.db.add('job-production-plan-trailer-classifications', {
    'job-production-plan': row,
    'trailer-classification': former,
  });
  const job = row.one('zombie-job');
  const [open, offered] = [1, 2].map(() =>
    demo.db.add('job-schedule-shifts', { job, 'trailer-classification': former }),
  );
  const linedUp = demo.db.add('lineup-job-schedule-shifts', {
    lineup: 1,
    'job-schedule-shift': open,
    'trailer-classification': former,
  });
  demo.db.add('tender-job-schedule-shifts', {
    'job-schedule-shift': offered,
    tender: demo.db.add('broker-tenders', {
      job,
      buyer: 'Broker|1',
      seller: 'Trucker|1',
      status: 'offered',
    }),
  });
  show(<TrailerClassifications plan={plan} />);

  await user.click(await screen.findByRole('button', { name: 'Edit trailer classification' }));
  await pickOption(user, 'Trailer classification', next?.text('name') ?? '');
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(flashTexts(app).join()).toMatch(/^Still ordered as .*: 1 shift of this plan/));
  expect([open, linedUp, offered].map((each) => each?.one('trailer-classification'))).toEqual([
    next,
    next,
    former,
  ]);
});
