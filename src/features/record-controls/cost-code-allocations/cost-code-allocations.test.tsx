import { act, screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { FormController } from '@ui/forms/form-controller';
import { expect, it } from 'vitest';
import { CostCodeAllocationEditor } from './cost-code-allocation-editor';
import { CostCodeAllocationForm } from './cost-code-allocation-form';
import { percentOfDuration } from './duration-share';

it.each([
  ['1:30', 600, 15],
  ['2', 600, 20],
  [':30', 600, 5],
  ['12:00', 600, null],
  ['-1:00', 600, null],
  ['soon', 600, null],
  ['0:00', 0, null],
])('%s of %i minutes is the percentage %s', (text, total, percent) => {
  expect(percentOfDuration(text, total)).toBe(percent);
});

it('splits several tickets alike, each in one allocation of its own', async () => {
  const { app, store, demo, show, user } = await startPiece();
  const tickets = await store.query('material-transaction', {
    include: 'material-transaction-cost-code-allocation',
    page: { limit: 2 },
  });
  const costCodes = await store.query('cost-code', { filter: { id: '1,2' } });
  const forms = tickets.map(
    ({ id }) =>
      new CostCodeAllocationForm(app, { subjectModelName: 'material-transaction', subjectIds: [id] }),
  );
  forms[0]?.addSelectedCostCodeToDetails('1');
  forms[1]?.addSelectedCostCodeToDetails('1');
  await forms[0]?.saveTask.perform();
  show(<CostCodeAllocationEditor forms={forms} costCodes={costCodes} totalDurationMinutes={600} />);

  await user.click(screen.getByRole('combobox', { name: 'Add a cost code' }));
  await user.click(await screen.findByRole('option'));
  const duration = screen.getByRole('textbox', { name: /Duration of 310/ });
  await user.clear(duration);
  await user.type(duration, '12:30{Enter}');
  expect(duration).toBeInvalid();
  expect(duration).toHaveValue('12:30');
  await user.clear(duration);
  await user.type(duration, '2:30{Enter}');

  const percentage = screen.getByRole('textbox', { name: /Percentage of 310/ });
  await user.clear(percentage);
  await user.type(percentage, '600{Enter}');
  expect(percentage).toBeInvalid();
  await user.clear(percentage);
  await user.type(percentage, '25{Enter}');
  for (const form of forms) await form.saveTask.perform();

  for (const { id } of tickets) {
    const allocations = demo.db.where('material-transaction-cost-code-allocations', {
      'material-transaction': demo.db.get('material-transactions', id),
    });

    expect(allocations.map((allocation) => allocation.get('details'))).toEqual([
      [
        { cost_code_id: 1, percentage: 0.75 },
        { cost_code_id: 2, percentage: 0.25 },
      ],
    ]);
  }
});

it('offers a code that only some have for the others, unless they have no share left', async () => {
  const { app, store, show, user } = await startPiece();
  const costCodes = await store.query('cost-code', { filter: { id: '1,2' } });
  const forms = ['1', '2'].map(
    (id) => new CostCodeAllocationForm(app, { subjectModelName: 'material-transaction', subjectIds: [id] }),
  );
  forms[0]?.addSelectedCostCodeToDetails('1');
  show(<CostCodeAllocationEditor forms={forms} costCodes={costCodes} />);

  await user.click(screen.getByRole('combobox', { name: 'Add a cost code' }));
  expect(await screen.findAllByRole('option')).toHaveLength(2);
  act(() => forms[1]?.addSelectedCostCodeToDetails('2'));
  await waitFor(() => expect(screen.queryAllByRole('option')).toEqual([]));

  act(() => forms[1]?.removeDetail('2'));
  await user.click(await screen.findByRole('option', { name: new RegExp(costCodes[0]?.code ?? '-') }));
  expect(forms.map(({ details }) => details.map(({ costCodeId }) => costCodeId))).toEqual([['1'], ['1']]);
});

it('shows no share that only some of the subjects have, until the user gives it to all', async () => {
  const { app, store, show, user } = await startPiece();
  const costCodes = await store.query('cost-code', { filter: { id: '1,2' } });
  const forms = [60, 30].map((percent, index) => {
    const form = new CostCodeAllocationForm(app, { subjectModelName: 'time-card', subjectIds: [`${index}`] });
    for (const { id } of costCodes) form.addSelectedCostCodeToDetails(id);
    form.updateDetailPercentage('1', percent);
    return form;
  });
  show(<CostCodeAllocationEditor forms={forms} costCodes={costCodes} />);
  const shares = () => screen.getAllByRole('textbox', { name: /^Percentage/ });
  for (const share of shares()) expect(share).toHaveValue('');

  await user.type(shares()[0] as HTMLElement, '60{Enter}');
  await waitFor(() => expect(shares()[1]).toHaveValue('40'));
  expect(forms.map((form) => form.details.map(({ percentage }) => percentage))).toEqual([
    [0.6, 0.4],
    [0.6, 0.4],
  ]);
});

it('adds a code only where a share is left, and to all if nowhere is', async () => {
  const { app, store, show, user } = await startPiece();
  const costCodes = await store.query('cost-code', { filter: { id: '1,2,3' } });
  const forms = ['1', '2', '3'].map(
    (id) => new CostCodeAllocationForm(app, { subjectModelName: 'time-card', subjectIds: [id] }),
  );
  const codes = () => forms.map(({ details }) => details.map(({ costCodeId }) => costCodeId).join());
  const add = async (id: string) => {
    await user.click(screen.getByRole('combobox', { name: 'Add a cost code' }));
    const code = costCodes.find((each) => each.id === id)?.code ?? '-';
    await user.click(await screen.findByRole('option', { name: new RegExp(code) }));
  };
  forms[0]?.addSelectedCostCodeToDetails('1');
  forms[1]?.addSelectedCostCodeToDetails('2');
  show(<CostCodeAllocationEditor forms={forms} costCodes={costCodes} />);

  await add('1');
  expect(codes()).toEqual(['1', '2', '1']);
  await add('3');
  expect(codes()).toEqual(['1,3', '2,3', '1,3']);
});

const ALLOCATION = 'material-transaction-cost-code-allocation';

/** Opens a form for two tickets without an allocation, and gives all of both to one cost code. */
async function startNewSplit() {
  const { app, store, demo } = await startPiece();
  const tickets = demo.db.all('material-transactions').slice(0, 2);
  for (const ticket of tickets) ticket.one(ALLOCATION)?.remove();
  const subjectIds = tickets.map(({ id }) => id);
  await store.query('material-transaction', { filter: { id: subjectIds }, include: ALLOCATION });

  const split = new CostCodeAllocationForm(app, { subjectModelName: 'material-transaction', subjectIds });
  const form = new FormController(app, { model: split, submit: () => split.saveTask.perform() });
  form.setUp();
  split.addSelectedCostCodeToDetails('1');

  return { demo, tickets, split, form };
}

it('tells of the colleagues who have split the same tickets meanwhile, and then replaces their splits', async () => {
  const { demo, tickets, split, form } = await startNewSplit();
  const theirs = tickets.map((ticket) =>
    demo.db.add(`${ALLOCATION}s`, {
      'material-transaction': ticket,
      details: [{ cost_code_id: 2, percentage: 1 }],
    }),
  );

  expect(await form.submitTask.perform()).toBe(false);
  expect(form.serverErrors[0]?.detail).toContain('Somebody else');
  expect(theirs.map((row) => row.get('details'))).toMatchObject([
    [{ cost_code_id: 2 }],
    [{ cost_code_id: 2 }],
  ]);

  split.updateDetailPercentage('1', 60);
  split.addSelectedCostCodeToDetails('3');
  expect(await form.submitTask.perform()).toBe(true);
  const details = [
    { cost_code_id: 1, percentage: 0.6 },
    { cost_code_id: 3, percentage: 0.4 },
  ];
  expect(tickets.map((ticket) => ticket.one(ALLOCATION)?.get('details'))).toEqual([details, details]);
  expect(tickets.map((ticket) => ticket.one(ALLOCATION))).toEqual(theirs);
});

it('takes the splits of a try without a response for its own, although other shares are sent next', async () => {
  const { demo, tickets, split, form } = await startNewSplit();
  demo.faults.add({ method: 'POST', path: `/v1/${ALLOCATION}s`, drop: 'response', times: 2 });
  expect(await form.submitTask.perform()).toBe(false);
  const made = tickets.map((ticket) => ticket.one(ALLOCATION));

  split.removeDetail('1');
  split.addSelectedCostCodeToDetails('2');
  expect(await form.submitTask.perform()).toBe(true);
  expect(tickets.map((ticket) => ticket.one(ALLOCATION))).toEqual(made);
  expect(made.map((row) => row?.get('details'))).toMatchObject([
    [{ cost_code_id: 2 }],
    [{ cost_code_id: 2 }],
  ]);
});
