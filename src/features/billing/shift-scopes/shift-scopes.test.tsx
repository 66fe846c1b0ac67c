import type { ShiftScope } from '@records/shift-scopes/shift-scope';
import { screen } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { useForm } from '@ui/forms/use-form';
import { expect, test } from 'vitest';
import { MatchingTenders } from './matching-tenders';
import { ShiftScopeFields } from './shift-scope-fields';
import { ShiftScopeMatchForm } from './shift-scope-match-form';
import { ShiftScopeRows } from './shift-scope-rows';

test('a scope lists what is set, a "No" too but not a 0, and its customers by name', async () => {
  const { show, store, demo } = await startPiece();
  const names = ['1', '2'].map((id) => demo.db.get('customers', id).text('company-name')).toSorted();
  const scope = store.create('shift-scope', {
    minuteMin: 0,
    minuteMax: 390,
    loadedMilesMax: 25,
    isFirstInDriverDay: false,
    daysOfWeek: [5, 1],
    customerIds: ['2', '1'],
  });

  show(<ShiftScopeRows shiftScope={scope} />);

  await screen.findByText(names.join(', '));
  for (const text of ['25 mi', 'No', /^06:30/, 'Monday, Friday']) screen.getByText(text);
  expect(screen.queryByText('Earliest time of day')).toBeNull();
});

test('a rate scoped to one job matches the tenders of that job only', async () => {
  const {
    show,
    user,
    demo: { db },
  } = await startPiece();
  const tender = db.all('broker-tenders').find((row) => row.many('tender-job-schedule-shifts').length > 0);
  const plan = tender
    ?.many('tender-job-schedule-shifts.job-schedule-shift.job-production-plan')[0]
    ?.set({ 'job-number': 'N-1' });
  const agreement = db.add('rate-agreements', {
    name: 'Night work',
    status: 'active',
    buyer: tender?.one('buyer'),
    seller: tender?.one('seller'),
  });
  db.add('rate-agreements', {
    name: 'Day work',
    status: 'active',
    buyer: tender?.one('buyer'),
    seller: tender?.one('seller'),
  });
  const rate = db.add('rates', {
    rated: agreement,
    status: 'active',
    name: 'Nights',
    'shift-scope': db.add('shift-scopes', { 'job-number': 'N-1' }),
  });

  show(
    <>
      <ShiftScopeMatchForm
        tenderId={tender?.id ?? ''}
        organizationId={tender?.one('seller')?.id}
        perspective="truckers"
      />
      <MatchingTenders rateId={rate.id} />
    </>,
  );
  await pickOption(user, 'Rate Agreement', 'Night work');
  await screen.findAllByText(/^Nights/);

  // The rates of the last agreement are not offered while those of another are on their way.
  await pickOption(user, 'Rate Agreement', 'Day work');
  await user.click(screen.getByRole('combobox', { name: /^Rate(?! Agreement)/ }));
  expect(screen.queryByRole('option', { name: /^Nights/ })).toBeNull();
  await user.keyboard('{Escape}');
  await pickOption(user, 'Rate Agreement', 'Night work');
  await screen.findAllByText(/^Nights/);

  await user.click(screen.getByRole('button', { name: 'Check' }));
  await screen.findByText(/applies to (\d+) of \1 shifts/);

  await user.click(screen.getByRole('button', { name: 'Find Tenders' }));
  await screen.findAllByText(new RegExp(plan?.text('job-name') ?? 'No plan'));
  expect(db.all('shift-scope-tenders').at(-1)?.many('tenders')).toEqual([tender]);
});

const ScopeForm = ({ scope }: { scope: ShiftScope }) => (
  <ShiftScopeFields form={useForm({ model: scope })} scope={scope} offersTrailers />
);

test('a distance in fractions of a mile stays as typed', async () => {
  const { show, store, user } = await startPiece();
  show(<ScopeForm scope={store.create('shift-scope', { startSiteAddress: '1 Main St' })} />);

  for (const name of ['Start site within', 'Start site beyond'])
    await user.type(screen.getByRole('textbox', { name }), '7.25');

  expect(screen.getAllByDisplayValue('7.25')).toHaveLength(2);
});

test('an evening rate until "11" ends at 11 PM, one until "12" with the day, and one until "5" may match no shift', async () => {
  const { show, store, user } = await startPiece();
  const scope = store.create('shift-scope', { minuteMin: 18 * 60, minuteMax: 22 * 60 });
  show(<ScopeForm scope={scope} />);
  const typeLatest = async (time: string) => {
    await user.clear(screen.getByLabelText('Latest time of day'));
    await user.type(screen.getByLabelText('Latest time of day'), `${time}{Tab}`);
  };

  await typeLatest('11');
  expect(scope.minuteMax).toBe(23 * 60);

  await typeLatest('12');
  expect(scope.minuteMax).toBe(23 * 60 + 59);
  expect(screen.queryByText(/night shifts may not match/)).toBeNull();

  await typeLatest('5');
  expect(scope.minuteMax).toBe(5 * 60);
  screen.getByText(/night shifts may not match/);
});
