import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test('a tour walks its steps in order, and only those on the screen once any has registered', async () => {
  const { store } = await startServices();
  const uiTour = store.create('ui-tour');
  for (const sequence of [3, 1, 2])
    store.create('ui-tour-step', { uiTour, sequence, abbreviation: `s${sequence}` });
  const walked = () => uiTour.sortedUiTourComponentSteps.map(({ sequence }) => sequence);
  expect(walked()).toEqual([1, 2, 3]);

  for (const target of ['s3', 's1', 's3', '']) uiTour.setCurrentPageUiTourComponents(target);

  expect(uiTour.uiTourComponents).toEqual(['s3', 's1']);
  expect(walked()).toEqual([1, 3]);
});
