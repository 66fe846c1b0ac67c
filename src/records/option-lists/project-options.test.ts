import { startSession } from '@testing/start-session';
import { expect, it } from 'vitest';
import { ProjectOptions } from './project-options';

it('loads a branch’s active projects in full until that succeeds, and from then on only the changes', async () => {
  const { app, demo, clock } = await startSession();
  const projects = app.use(ProjectOptions).activeInBranch('1');
  const since = () =>
    new URLSearchParams(demo.requests.at(-1)?.address.split('?')[1]).get('filter[updated_at_min]');
  demo.db.add('projects', { name: 'Finished', broker: 1, 'is-inactive-explicit': true });

  demo.faults.add({ path: '/v1/projects', status: 422, times: 1 });
  await expect(projects.load()).rejects.toBeDefined();

  const release = demo.faults.hold({ path: '/v1/projects' });
  const load = projects.load();
  clock.advance(60_000);
  release();

  expect((await load).map(({ name }) => name)).not.toContain('Finished');
  expect(since()).toBeNull();

  await projects.reload();
  expect(clock.now().getTime() - Date.parse(since() ?? '')).toBeGreaterThanOrEqual(60_000);
});
