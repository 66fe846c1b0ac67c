import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const TRIAGE = '/browse/admin/question-triage';

test('only questions on show are stepped to, selected and triaged, and refused ones stay selected', async () => {
  const { user, demo } = await startApp({
    at: TRIAGE,
    prepare({ db }) {
      for (const row of db.all('questions')) row.set({ 'is-triaged': true });
      for (const [content, day] of [
        ['Newest', 0],
        ['Older', -3],
        ['Hidden', -60],
      ] as const)
        db.add('questions', { content, 'asked-by': 5, 'created-at': db.calendar.at(day, '06:00') });
    },
  });
  const isTriaged = (content: string) => demo.db.where('questions', { content })[0]?.flag('is-triaged');

  await user.click(await screen.findByRole('button', { name: 'Select Several' }));
  await user.click(screen.getByRole('button', { name: 'Next' }));
  expect(screen.getByRole('button', { name: 'Next' })).toBeDisabled();

  await user.click(screen.getByRole('button', { name: 'Select All' }));
  demo.faults.add({ method: 'PATCH', path: '/v1/questions', status: 422, detail: 'Locked', times: 2 });
  await user.click(screen.getByRole('button', { name: 'Mark as Triaged' }));
  await screen.findAllByText(/Locked/);
  expect(screen.getByRole('checkbox', { name: 'Select Older' })).toBeChecked();

  await user.click(screen.getByRole('button', { name: 'Mark as Triaged' }));
  await screen.findByText('No questions to show');
  expect(['Newest', 'Older', 'Hidden'].map(isTriaged)).toEqual([true, true, false]);
});

test('an open question of two months ago is named above the list, and one click away', async () => {
  const { user } = await startApp({
    at: TRIAGE,
    prepare({ db }) {
      for (const row of db.all('questions')) row.set({ 'is-triaged': true });
      db.add('questions', { content: 'Old', 'asked-by': 5, 'created-at': db.calendar.at(-60, '06:00') });
    },
  });

  await screen.findByText('1 older question waits, too.');
  await user.click(screen.getByRole('button', { name: 'Show' }));
  await screen.findByText('Old');
});

test('a better answer that is left at once is saved to the question that it was typed for', async () => {
  const { user, demo } = await startApp({ at: TRIAGE });
  const rows = await screen.findByRole('list', { name: 'Questions' });
  const open = () => within(rows).getByRole('listitem', { name: 'Selected question' });
  const shown = demo.db.where('questions', { 'is-triaged': false });

  await user.type(within(open()).getByRole('textbox', { name: 'Better answer' }), 'Ask at gate 2');
  await user.click(screen.getByRole('button', { name: 'Next' }));

  const feedbackOf = (index: number) => shown[index]?.one('answer.feedback')?.text('better-content');
  await waitFor(() => expect(feedbackOf(0)).toBe('Ask at gate 2'));
  expect(feedbackOf(1)).not.toBe('Ask at gate 2');
});

test('a score joins what a colleague has just said of an answer', async () => {
  const { user, demo, networkIdle } = await startApp({ at: TRIAGE });
  const answer = demo.db.where('questions', { 'is-triaged': false })[0]?.one('answer');
  await screen.findByRole('textbox', { name: 'Better answer' });
  await networkIdle();
  const feedback = demo.db.add('answer-feedbacks', { answer, 'better-content': 'Ask at gate 1' });

  await pickOption(user, 'Score', '50%');
  await waitFor(() => expect(feedback.number('score')).toBe(0.5));
  expect(feedback.text('better-content')).toBe('Ask at gate 1');
  expect(demo.db.where('answer-feedbacks', { answer })).toEqual([feedback]);
});

test('the people who asked are found by name, and the choice narrows the list', async () => {
  const { user, demo, networkIdle, router, visit } = await startApp({ at: '/browse/questions' });

  await user.click(await screen.findByRole('combobox', { name: /^Asked By/ }));
  expect(screen.queryByRole('option')).toBeNull();
  await user.keyboard('dale');
  await user.click(await screen.findByRole('option', { name: /Dale/ }));
  await networkIdle();

  const own = demo.db.where('questions', { 'asked-by': 5 });
  const list = within(await screen.findByRole('list', { name: 'Questions' }));
  await waitFor(() => expect(list.getAllByRole('listitem')).toHaveLength(own.length));
  expect(router.current?.query).toEqual({ askedBy: '5' });

  await visit('/browse/questions?isTriaged=true');
  await networkIdle();
  const addresses = demo.requests.map(({ address }) => decodeURIComponent(address));
  expect(addresses).toContainEqual(expect.stringContaining('filter[is-triaged]=true'));
});
