import { UiStorage } from '@platform/storage/ui-storage';
import { flashTexts } from '@testing/flash-texts';
import { platformApp } from '@testing/platform-app';
import { expect, onTestFinished, test, vi } from 'vitest';
import { UnfinishedWork } from './unfinished-work';

const MANAGER = '@features/ticket-checks/inspections/inspections-manager';

test('inspections whose code cannot be fetched wait for the next start, and their inspector is told', async () => {
  vi.doMock(MANAGER, () => Promise.reject(new TypeError('Failed to fetch')));
  onTestFinished(() => vi.doUnmock(MANAGER));
  const { app } = platformApp();
  const { resumeTask } = app.use(UnfinishedWork);

  await resumeTask.perform();
  expect(flashTexts(app)).toEqual([]);

  app.use(UiStorage).set('unsentInspections', { 7: {} });
  await resumeTask.perform();
  expect(flashTexts(app)).toEqual(['Reload the page to go on with it.']);
  expect(app.use(UiStorage).get('unsentInspections')).toEqual({ 7: {} });
});
