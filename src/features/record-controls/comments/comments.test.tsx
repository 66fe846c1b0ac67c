import { CommentsTrackingStorage } from '@platform/storage/comments-tracking-storage';
import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { CommentThread } from './comment-thread';
import { CommentsTracking } from './comments-tracking';

async function showThread({ refreshInterval = 0, isAdminOnly = false, isCollapsed = false } = {}) {
  const piece = await startPiece();
  const { demo, store, show } = piece;

  for (const old of demo.db.get('job-production-plans', 1).many('comments')) old.remove();
  const row = demo.db.add('comments', {
    body: 'Gate code is 4411',
    commentable: 'JobProductionPlan|1',
    'created-by': 2,
    'is-admin-only': isAdminOnly,
  });

  const view = show(
    <CommentThread on={await store.find('job-production-plan', '1')} {...{ refreshInterval, isCollapsed }} />,
  );
  await screen.findByText('Gate code is 4411');

  return { ...piece, ...view, row };
}

test('a refused comment keeps its text and file, and both arrive with the next try', async () => {
  const { demo, user, container } = await showThread();
  const box = screen.getByRole<HTMLTextAreaElement>('textbox', { name: 'Comment' });

  await user.type(box, 'Photo of the gate');
  await user.upload(
    container.querySelector('input[type=file]') as HTMLInputElement,
    new File(['x'], 'gate.jpg'),
  );

  demo.faults.add({
    method: 'POST',
    path: '/v1/comments',
    status: 422,
    detail: 'Thread is closed',
    times: 1,
  });
  await user.click(screen.getByRole('button', { name: 'Add Comment' }));
  await screen.findByText(/Thread is closed/);
  expect(box.value).toBe('Photo of the gate');

  await user.click(screen.getByRole('button', { name: 'Add Comment' }));
  await waitFor(() => expect(box.value).toBe(''));
  await screen.findByRole('link', { name: 'gate.jpg' });

  const saved = demo.db.where('comments', { body: 'Photo of the gate' });
  expect(saved.map((comment) => comment.many('file-attachments').length)).toEqual([1]);
});

test('a file that missed its comment joins that one when it is tried again, not the next', async () => {
  const { demo, user, container } = await showThread();
  const box = screen.getByRole<HTMLTextAreaElement>('textbox', { name: 'Comment' });
  const add = async (body: string) => {
    await user.type(box, body);
    await user.click(screen.getByRole('button', { name: 'Add Comment' }));
    await waitFor(() => expect(box.value).toBe(''));
  };

  demo.faults.add({ path: '/v1/file-attachments/upload', status: 422, detail: 'Disk full', times: 2 });
  await user.upload(
    container.querySelector('input[type=file]') as HTMLInputElement,
    new File(['x'], 'gate.jpg'),
  );
  await screen.findByText('Disk full');
  await add('The gate');
  await user.click(await screen.findByRole('button', { name: 'Try again' }));
  await add('The yard');

  await screen.findByRole('link', { name: 'gate.jpg' });
  const filesOf = (body: string) => demo.db.where('comments', { body })[0]?.many('file-attachments').length;
  expect([filesOf('The gate'), filesOf('The yard')]).toEqual([1, 0]);
});

test('a refused lift leaves the guard on', async () => {
  const { demo, store, user, row } = await showThread({ isAdminOnly: true });
  const lift = async () => {
    await user.click(screen.getByRole('button', { name: /^Actions for the comment/ }));
    await user.click(await screen.findByRole('menuitem', { name: 'Lift Admin Guard' }));
  };

  demo.faults.add({ method: 'PATCH', status: 422, detail: 'Not today', times: 1 });
  await lift();
  await screen.findByText(/Not today/);
  expect(store.peek('comment', row.id)?.isAdminOnly).toBe(true);

  await lift();
  await screen.findByText('Admin guard lifted');
  expect(row.flag('is-admin-only')).toBe(false);
});

test('a refresh drops what was deleted elsewhere', async () => {
  const { row } = await showThread({ refreshInterval: 200 });
  row.remove();

  await waitFor(() => expect(screen.queryByText('Gate code is 4411')).toBeNull());
});

test('a comment that is being edited stays when a newer one comes to a folded thread', async () => {
  const { demo, user } = await showThread({ refreshInterval: 200, isCollapsed: true });
  await user.click(screen.getByRole('button', { name: /^Actions for the comment/ }));
  await user.click(await screen.findByRole('menuitem', { name: 'Edit' }));
  await user.type(screen.getByDisplayValue('Gate code is 4411'), ' at night');

  demo.db.add('comments', { body: 'Thanks', commentable: 'JobProductionPlan|1', 'created-by': 2 });
  await screen.findByText('Thanks');
  expect(screen.getByDisplayValue('Gate code is 4411 at night')).toBeVisible();
});

test('who edits a comment that a colleague has deleted reads so in a notice, because the comment disappears', async () => {
  const { user, demo } = await startApp({
    at: '/browse/branches/1/management/action-items/1',
    prepare: ({ db }) => db.add('comments', { body: 'Gate 2', commentable: 'ActionItem|1', 'created-by': 1 }),
  });
  await user.click(await screen.findByRole('button', { name: /^Actions for the comment/ }));
  await user.click(await screen.findByRole('menuitem', { name: 'Edit' }));
  await user.type(screen.getByDisplayValue('Gate 2'), ' at night');

  for (const comment of demo.db.where('comments', { body: 'Gate 2' })) comment.remove();
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByText('Somebody else has deleted this meanwhile.');
  expect(screen.getByText('Not saved')).toBeVisible();
});

test('another record shows its comments although a retry for the last one has no response yet', async () => {
  const { demo, store, show, user } = await startPiece();
  demo.db.add('comments', { body: 'Use the east gate', commentable: 'JobProductionPlan|2', 'created-by': 2 });
  const plans = [await store.find('job-production-plan', '1'), await store.find('job-production-plan', '2')];
  const [first, second] = plans.map((plan) => <CommentThread key="thread" on={plan} />);

  demo.faults.add({ path: '/v1/comments', status: 422, times: 1 });
  const { rerender } = show(first);
  const retry = await screen.findByRole('button', { name: 'Try again' });
  demo.faults.hold({ path: '/v1/comments', times: 1 });
  await user.click(retry);
  rerender(second);

  await screen.findByText('Use the east gate');
});

test('the thousand numerically greatest seen ids outlast a page load', async () => {
  const { app } = await startServices();
  app.use(CommentsTrackingStorage).set(
    'seenCommentIds',
    Array.from({ length: 1200 }, (_, index) => String(index + 1)),
  );

  const tracking = app.use(CommentsTracking);
  await Promise.resolve();
  tracking.markSeen(['1200', '1201']);

  expect(tracking.seenCommentIds).toHaveLength(1001);
  expect(['200', '201', '1000'].map((id) => tracking.isSeen(id))).toEqual([false, true, true]);
});

test('a comment that a colleague has deleted is not shown, although another page had loaded it', async () => {
  const { demo, store, show, networkIdle } = await startPiece();
  const [item] = demo.db.all('action-items');
  const add = (body: string) => demo.db.add('comments', { body, commentable: `ActionItem|${item?.id}` });
  const deleted = add('Bring the cones');
  add('Cones are there');
  const actionItem = await store.find('action-item', item?.id ?? '', { include: 'comments' });
  deleted.remove();

  show(<CommentThread on={actionItem} />);
  await screen.findByText('Cones are there');
  await networkIdle();
  expect(screen.queryByText('Bring the cones')).toBeNull();
});

test('a user who may not search people reads a comment that mentions somebody, and is told of no problem', async () => {
  const { demo, store, show, networkIdle } = await startPiece();
  demo.db.add('comments', { body: 'Ask @ana for the key', commentable: 'JobProductionPlan|2' });
  demo.faults.add({ path: '/v1/users', status: 403 });

  show(<CommentThread on={await store.find('job-production-plan', '2')} />);
  expect(await screen.findByText('Ask @ana for the key')).toBeVisible();
  // If the search reported its failure, the test would end with it.
  await networkIdle();
});
