import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';

/**
 * Returns the record with a site's id in the branch's accounting system. If the server has none, this returns a new one. Returns
 * undefined for an unsaved site.
 */
export function* findBrokerVendor(
  site: RecordOf<'material-site'>,
): Flow<RecordOf<'broker-vendor-material-site'> | undefined> {
  const brokerId = (yield* site.load('materialSupplier'))?.brokerId;
  if (site.isNew || !brokerId) return undefined;

  const store = site.use(Store);
  const filter = { organization: `Broker|${brokerId}`, partner: `MaterialSite|${site.id}` };
  const [found] = yield* site.use(QueryAll).perform('broker-vendor-material-site', {
    filter,
    // The server may leave out the id of the site.
    only: ({ partnerId }) => (partnerId ?? site.id) === site.id,
  });

  return (
    found ??
    store.create('broker-vendor-material-site', {
      organizationModelName: 'broker',
      organizationId: brokerId,
      partner: site,
    })
  );
}
