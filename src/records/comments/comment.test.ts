import { settled } from '@core/tasks/waits';
import { startServices } from '@testing/start-services';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';

const PLAN = { commentableModelName: 'job-production-plan', commentableId: '1' };

test('a comment names a target that is not loaded, and is found by it', async () => {
  const { store, demo } = await startServices();
  const comment = store.create('comment', { ...PLAN, body: ' ' });
  expect(comment.validations.isValid).toBe(false);

  comment.body = 'Gate code is 4411';
  await comment.saveTask.perform();

  expect(demo.db.get('comments', comment.id).one('commentable')?.reference).toBe('JobProductionPlan|1');
  expect(comment).toMatchObject({ commentableDataType: 'job-production-plans', isEdited: false });

  const found = await store.query('comment', { filter: { commentable: 'JobProductionPlan|1+2' } });
  expect(found).toContain(comment);
  expect(new Set(found.map(({ commentableId }) => commentableId))).toEqual(new Set(['1', '2']));
});

test.each([
  { refused: undefined, isLinked: true },
  { refused: { method: 'POST', path: '/v1/comments' }, isLinked: false },
  { refused: { method: 'PATCH', path: '/v1/file-attachments' }, isLinked: true },
])(
  'files are linked after the comment is saved, with $refused.path refused',
  async ({ refused, isLinked }) => {
    const { store, demo } = await startServices();
    const rows = ['a.jpg', 'b.jpg'].map((name) => demo.db.add('file-attachments', { 'file-name': name }));
    const fileAttachments = await Promise.all(rows.map(({ id }) => store.find('file-attachment', id)));
    if (refused) demo.faults.add({ ...refused, status: 422, times: 1 });

    const comment = store.create('comment', { ...PLAN, body: 'Photos', fileAttachments });
    const saving = settled(comment.saveTask.perform());
    expect(comment.isSaveTaskRunning).toBe(true);
    await saving;

    const patches = demo.requests.filter(({ method }) => method === 'PATCH');
    expect(patches.map(({ address }) => address)).toEqual(
      isLinked ? rows.map(({ id }) => `/v1/file-attachments/${id}`) : [],
    );
    expect(rows[1]?.one('attached-to')?.id === comment.id).toBe(isLinked);
  },
);

test.each([
  { as: 'admin', isAdmin: true },
  { as: 'planner', isAdmin: false },
] as const)('what the $as may see and edit', async ({ as, isAdmin }) => {
  const { store } = await startSession({ as });
  const own = store.create('comment', { ...PLAN, body: 'Mine' });
  await own.save({ include: 'created-by' });
  const other = store.create('comment', { createdById: '9999', isAdminOnly: true });

  expect(own).toMatchObject({ isEditable: true, isVisible: true });
  expect(other).toMatchObject({ isEditable: isAdmin, isVisible: isAdmin });
});
