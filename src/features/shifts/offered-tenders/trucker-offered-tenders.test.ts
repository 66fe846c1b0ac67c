import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { OFFERED_TENDER, TruckerOfferedTenders } from './trucker-offered-tenders';

test('a tender that was cancelled still tells when its work was to start', async () => {
  const { app, store, demo } = await startServices();
  const row = demo.db.where('broker-tenders', { status: 'accepted' })[0];
  const start = row
    ?.many('tender-job-schedule-shifts')
    .map((shift) => shift.text('start-at'))
    .toSorted()[0];

  await saveValues(store.create('tender-cancellation'), {
    tenderId: row?.id,
    tenderModelName: 'broker-tender',
  });
  const [tender] = await app
    .use(QueryAll)
    .perform(OFFERED_TENDER, { filter: { id: row?.id }, include: 'tender-job-schedule-shifts' });

  expect([tender?.status, tender?.openShifts]).toEqual(['cancelled', []]);
  expect(tender?.startAt).toEqual(new Date(start ?? ''));
});

test('an offer that another screen has loaded is no longer open once it was accepted elsewhere', async () => {
  const { app, demo } = await startServices();
  const offers = app.use(TruckerOfferedTenders);
  await app.use(QueryAll).perform(OFFERED_TENDER, { filter: { buyer: '1' }, include: 'seller' });
  const [accepted] = offers.allOfferedTenders;
  if (!accepted?.truckerId) throw new Error('No trucker has an offer');

  demo.db.get('broker-tenders', accepted.id).set({ status: 'accepted' });
  await offers.fetchOfferedTendersTask.perform(accepted.truckerId);

  expect(offers.allOfferedTenders).not.toContain(accepted);
});
