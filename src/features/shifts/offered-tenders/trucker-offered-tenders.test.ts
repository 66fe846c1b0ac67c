import { QueryAll } from '@data/loading/query-all';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { OFFERED_TENDER, TruckerOfferedTenders } from './trucker-offered-tenders';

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
