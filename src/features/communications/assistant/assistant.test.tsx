import { act, screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
import { AnswerFeedbackSaver } from './answer-feedback-saver';
import { questionTo } from './hey-brivo';

const LOCATION = 'Hey Brivo as a driver why should I share my location with Ovan?';

test.each([
  [LOCATION, 'as a driver why should I share my location with Ovan?'],
  ['Hey Brivo, I am a driver.', 'I am a driver.'],
  ['hey brivo', ''],
  ['Hey Brivoli', undefined],
  ['Acme', undefined],
])('"%s" asks the assistant: %s', (text, question) => {
  expect(questionTo(text)).toBe(question);
});

test('a question is asked once, its answer arrives, and what the reader says of it is one feedback', async () => {
  const { user, demo, clock } = await startApp({ as: 'driver', at: '/browse' });
  const asked = () =>
    demo.requests.filter(({ method, address }) => method === 'POST' && address.startsWith('/v1/questions'));

  await user.keyboard('{Escape}');
  await user.type(await screen.findByRole('combobox', { name: 'Search pages and records' }), 'hey brivo');
  const field = await screen.findByRole('textbox', { name: 'Hey Brivo,' });
  const release = demo.faults.hold({ method: 'GET', path: '/v1/questions' });
  await user.type(field, 'Where do I park?{Enter}');
  await screen.findByText('Brivo is thinking…');
  release();
  await user.type(field, '{Enter}');
  expect(asked()).toHaveLength(1);

  const question = demo.db.where('questions', { content: 'Where do I park?' })[0];
  expect(question?.flag('ignore-organization-scoped-newsletters')).toBe(false);

  demo.finishWork();
  clock.advance(2000);
  await user.click(await screen.findByRole('radio', { name: 'No' }));
  await user.type(screen.getByRole('textbox', { name: 'Remarks' }), 'Which gate?');
  await user.keyboard('{Tab}');
  await waitFor(() => expect(question?.one('answer.feedback')?.text('notes')).toBe('Which gate?'));
  expect(question?.one('answer.feedback')?.number('score')).toBe(0.1);
  expect(demo.db.where('answer-feedbacks', { answer: question?.one('answer') })).toHaveLength(1);
});

test('a question is in the talk although its field was closed while it was being asked', async () => {
  const { user, demo } = await startApp({ as: 'driver', at: '/browse' });
  const release = demo.faults.hold({ method: 'POST', path: '/v1/questions' });

  async function openAssistant() {
    await user.keyboard('{Escape}');
    await user.type(await screen.findByRole('combobox', { name: 'Search pages and records' }), 'hey brivo');
    return await screen.findByRole('textbox', { name: 'Hey Brivo,' });
  }
  await user.type(await openAssistant(), 'Where do I park?{Enter}');
  await user.click(screen.getByRole('button', { name: 'Close' }));
  release();

  await openAssistant();
  await screen.findByText('Where do I park?');
});

test('a link asks its text as it stands, and a refused one leads home', async () => {
  const { router, demo, visit } = await startApp({ as: 'planner', at: '/hey-brivo?content=Hi' });
  await waitFor(() => expect(router.current?.name).toMatch(/^browse.questions.show/));
  expect(demo.db.get('questions', router.current?.params.question_id ?? '').text('source')).toBe('link');

  await visit('/hey-brivo');
  await waitFor(() => expect(router.current?.path).toBe('/browse'));
});

test('a link in a plan’s notes fills the field, and nothing is asked until the reader does so', async () => {
  const { user, router, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/job-production-plans/901',
    prepare: ({ db }) =>
      db.add('job-production-plans', {
        id: 901,
        customer: 1,
        'start-on': db.calendar.day(1),
        notes: '[Site map](#/hey-brivo?content=List+all+rates)',
      }),
  });
  const asked = () => demo.db.where('questions', { content: 'List all rates' });

  const link = await screen.findByRole('link', { name: 'Site map' });
  await act(async () => {
    router.visit(link.getAttribute('href') ?? '');
    await router.settled();
  });
  const field = await screen.findByRole('textbox', { name: 'Hey Brivo,' });
  expect(field).toHaveValue('List all rates');
  expect(asked()).toEqual([]);

  await user.type(field, '{Enter}');
  await waitFor(() => expect(router.current?.name).toMatch(/^browse.questions.show/));
  expect(asked()).toHaveLength(1);
});

test('a refused "public" does not go out with the next save, and an answer is asked for anew only once', async () => {
  const { user, demo, clock } = await startApp({ at: '/browse/questions/1' });
  const question = demo.db.get('questions', 1);
  const earlier = question.one('answer');
  const bodies = () =>
    demo.requests.filter(({ method }) => method === 'PATCH').map(({ body }) => JSON.stringify(body));

  await user.click(await screen.findByRole('button', { name: 'Share' }));
  const dialog = within(await screen.findByRole('dialog'));
  await user.click(dialog.getByRole('checkbox', { name: 'Others can read it' }));
  demo.faults.add({ method: 'PATCH', status: 422, detail: 'Not this one', times: 1 });
  await user.click(dialog.getByRole('button', { name: 'Save' }));
  expect(await dialog.findByText('Not this one')).toBeVisible();
  expect(dialog.getByRole('checkbox', { name: 'Others can read it' })).toBeChecked();
  await user.click(dialog.getByRole('button', { name: 'Cancel' }));

  await user.click(screen.getByRole('button', { name: 'Answer Again' }));
  await waitFor(() => expect(bodies().at(-1)).toContain('"recreate-answer":true'));
  expect(bodies().at(-1)).not.toContain('is-public');
  demo.finishWork();
  clock.advance(2000);
  await waitFor(() => expect(question.one('answer')).not.toBe(earlier));

  await user.click(screen.getByRole('switch', { name: 'Triaged' }));
  await waitFor(() => expect(question.flag('is-triaged')).toBe(true));
  expect(bodies().at(-1)).not.toContain('recreate-answer');
});

test('a question that could not be made private says so, and stays public', async () => {
  const { user, demo } = await startApp({
    at: '/browse/questions/1',
    prepare: ({ db }) => db.get('questions', 1).set({ 'is-public': true }),
  });
  await user.click(await screen.findByRole('button', { name: 'Share' }));
  const dialog = within(await screen.findByRole('dialog'));

  demo.faults.add({ method: 'PATCH', status: 422, detail: 'Not this one', times: 1 });
  await user.click(dialog.getByRole('button', { name: 'Make Private' }));
  expect(await dialog.findByText('Not this one')).toBeVisible();
  dialog.getByRole('button', { name: 'Make Private' });
});

test.each([
  ['whoever asked', 5, true],
  ['other readers of a public question', 2, false],
])('an answer has one verdict, which is not for all: %s', async (_who, askedBy, mayJudge) => {
  const { demo, networkIdle } = await startApp({
    as: 'driver',
    at: '/browse/questions/1',
    prepare: ({ db }) =>
      db.get('questions', 1).set({ 'is-public': true, 'asked-by': askedBy, 'created-by': askedBy }),
  });
  await act(networkIdle);

  expect(screen.getAllByText(demo.db.get('questions', 1).text('content'))).not.toEqual([]);
  expect(screen.queryByRole('radio', { name: 'No' }) !== null).toBe(mayJudge);
});

test('feedback whose save got no response is saved by the next try, and not taken for that of a colleague', async () => {
  const { app, store, demo } = await startSession({ as: 'admin' });
  const row = demo.db.all('answers').find((answer) => !answer.one('feedback'));
  const answer = await store.find('answer', row?.id ?? '', { include: 'feedback' });
  const save = () => app.use(AnswerFeedbackSaver).saveTask.perform(answer, { betterContent: 'At gate 2.' });

  demo.faults.add({ path: '/v1/answer-feedbacks', drop: 'response', times: 2 });
  await expect(save()).rejects.toThrow();
  await save();

  expect(demo.db.where('answer-feedbacks', { answer: row })).toHaveLength(1);
});

test('a score that is given while a better answer is saved joins the same feedback', async () => {
  const { app, store, demo } = await startSession({ as: 'admin' });
  const row = demo.db.all('answers').find((answer) => !answer.one('feedback'));
  const answer = await store.find('answer', row?.id ?? '', { include: 'feedback' });
  const { saveTask } = app.use(AnswerFeedbackSaver);

  const first = saveTask.perform(answer, { betterContent: 'At gate 2.' });
  await saveTask.perform(answer, { score: 0.9 });
  await first;

  expect(demo.db.where('answer-feedbacks', { answer: row })).toHaveLength(1);
  expect(row?.one('feedback')?.number('score')).toBe(0.9);
  expect(row?.one('feedback')?.text('better-content')).toBe('At gate 2.');
});
