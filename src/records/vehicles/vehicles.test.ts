import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test('a reading is timed by the wall clock, also on the day that the clocks change', async () => {
  const { store } = await startServices();
  const reading = store.create('tractor-odometer-reading', { readingOn: '2031-03-09', readingTime: '06:15' });

  expect(reading.readingAt).toEqual(new Date('2031-03-09T11:15Z'));
  expect(reading.recordSchema.relationship('driverDay').wireKey).toBe('driver-day');
});

test('a tractor needs a free number and a known plate jurisdiction', async () => {
  const { store } = await startServices();
  const tractor = store.create('tractor', { truckerId: '1', number: '101', plateJurisdictionCode: 'ZZ' });

  await tractor.validations.validate();
  expect(tractor.validations.messages).toEqual([
    'equipment with this number already exists for this trucker',
    'is not a valid plate jurisdiction code',
  ]);

  Object.assign(tractor, { number: '199', plateJurisdictionCode: 'IL' });
  await tractor.validations.validate();
  expect(tractor.validations.messages).toEqual([]);
});

test('a trailer can be deleted until a shift has used it', async () => {
  const { store, demo } = await startServices();
  const [used] = demo.db.all('tender-job-schedule-shifts').flatMap((shift) => shift.many('trailer'));
  const spare = demo.db.add('trailers', { number: '9', trucker: 1 });
  const canDelete = async (id = '') => (await store.find('trailer', id)).canDeleteTask.perform();

  expect([await canDelete(used?.id), await canDelete(spare.id)]).toEqual([false, true]);
});

test('the summary counts the classified trailers of managed truckers', async () => {
  const { store, demo } = await startServices();
  for (const trucker of demo.db.all('truckers')) trucker.set({ 'is-managed': trucker.id === '1' });
  const expected = demo.db
    .get('truckers', 1)
    .many('trailers')
    .map(({ id }) => id);
  demo.db.add('trailers', { number: '9', trucker: 1 });

  const trailers = await store.query('trailer-summary.trailer', {
    filter: { 'in-service': true, broker: 1 },
    include: 'trailer-classification,tractor,trucker,trucker.broker',
    page: { limit: 500 },
  });

  expect(trailers.filter((trailer) => trailer.isSummarizedFor('1')).map(({ id }) => id)).toEqual(expected);
});
