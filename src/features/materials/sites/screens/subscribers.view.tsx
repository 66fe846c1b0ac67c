import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { all } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { useQueryAll } from '@data/loading/use-query-all';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { formatKey } from '@lib/labels/key-labels';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { PageLayout } from '@ui/page/page-layout';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { useWhenOpened } from '@ui/selects/use-when-opened';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';

const INCLUDE = 'material-site,user';

/**
 * Lists the people who get messages about a site. The user can add members of the branch and of the supplier, and administrators.
 */
export const SubscribersView = observer(function SubscribersView() {
  const store = useService(Store);
  const queryAll = useService(QueryAll);
  const siteId = useParam('material_site_id');
  const organizations = [useParam('branch_id'), useParam('material_supplier_id')] as const;

  const load = useQueryAll('material-site-subscription', {
    filter: { 'material-site': siteId },
    include: INCLUDE,
  });

  const people = useComputedTask(organizations, function* ([branchId, supplierId]) {
    const { branch, supplier, admins } = yield* all({
      branch: queryAll.perform('broker-membership', { filter: { organization: branchId }, include: 'user' }),
      supplier: queryAll.perform('material-supplier-membership', {
        filter: { organization: supplierId },
        include: 'user',
      }),
      admins: queryAll.perform('user', { filter: { 'is-admin': true } }),
    });

    return uniqBy([...compact([...branch, ...supplier].map(({ user }) => user)), ...admins], 'id');
  });

  const subscribeTask = useTask({ policy: 'enqueue' }, function* (userId: string) {
    yield* trySave(
      store.create('material-site-subscription', { materialSiteId: siteId, userId }),
      undefined,
      {
        include: INCLUDE,
      },
    );
  });

  const subscriptions = store
    .peekAll('material-site-subscription')
    .filter((each) => each.materialSiteId === siteId && isListed(each));
  const { choices, loading } = useWhenOpened(people);
  const offered = choices.filter(({ id }) => subscriptions.every(({ userId }) => userId !== id));

  return (
    <PageLayout
      title="Subscribers"
      subtitle="Who is told of what happens at the site"
      icon="users"
      toolbar={
        <Select<string>
          label="Add a subscriber"
          isLabelHidden
          blankLabel="Add a subscriber"
          className="w-full sm:w-72"
          {...loading}
          options={idOptions(sortBy(offered, 'name'), 'name')}
          value={null}
          isDisabled={subscribeTask.isRunning}
          onChange={subscribeTask.start}
        />
      }
    >
      <LoadedItems
        from={load}
        items={sortBy(subscriptions, ({ user }) => user?.name)}
        empty={{
          icon: 'users',
          title: 'No subscribers yet',
          description: 'Subscribers are told what happens at the site.',
        }}
      >
        {(items) => (
          <List aria-label="Subscribers">
            {items.map((each) => (
              <ListItem
                key={each.id}
                title={each.user?.name ?? 'Unnamed user'}
                subtitle={formatKey(each.contactMethod ?? each.calculatedContactMethod)}
                actions={<DeleteBtn model={each} />}
              />
            ))}
          </List>
        )}
      </LoadedItems>
    </PageLayout>
  );
});
