import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { Store } from '@data/store/store';

/** A site's entry in its branch's books: the server's, else a new one. An unsaved site has none. */
export function* findBrokerVendor(
  site: RecordOf<'material-site'>,
): Flow<RecordOf<'broker-vendor-material-site'> | undefined> {
  const brokerId = (yield* site.load('materialSupplier'))?.brokerId;
  if (site.isNew || !brokerId) return undefined;

  const store = site.use(Store);
  const filter = { organization: `Broker|${brokerId}`, partner: `MaterialSite|${site.id}` };
  const [found] = yield* store.query('broker-vendor-material-site', { filter, page: { limit: 1 } });

  return (
    found ??
    store.create('broker-vendor-material-site', {
      organizationModelName: 'broker',
      organizationId: brokerId,
      partner: site,
    })
  );
}
