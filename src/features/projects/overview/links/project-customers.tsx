import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import { sortBy } from '@lib/lists/sort-by';
import { SessionUser } from '@session/user/session-user';
import { observer } from 'mobx-react-lite';
import { LinkList } from './link-list';

const META = { project_customer: 'current_user_can_destroy' };

export const ProjectCustomers = observer(function ProjectCustomers({ projectId }: { projectId: string }) {
  const store = useService(Store);
  const queryAll = useService(QueryAll);
  const { isMemberOfBranch } = useService(SessionUser);

  const load = useComputedTask(projectId, function* (project) {
    return yield* queryAll.perform('project-customer', {
      filter: { project },
      include: 'customer,project',
      meta: META,
    });
  });
  const createTask = useTask({ policy: 'enqueue' }, function* (customerId: string) {
    yield* trySave(store.create('project-customer', { projectId, customerId }), undefined, {
      include: 'customer,project',
      meta: META,
    });
  });

  const links = store
    .peekAll('project-customer')
    .filter((link) => link.projectId === projectId && isListed(link));

  return (
    <LinkList
      title="Customers"
      icon="customer"
      about="A customer that is admitted to the project can plan its work."
      from={load}
      links={sortBy(links, (link) => link.customer?.companyName)}
      nameOf={(link) => link.customer?.companyName ?? 'Unnamed customer'}
      isRemovable={(link) => link.currentUserCanDestroy}
      adder={
        isMemberOfBranch && (
          <CustomerPicker
            label="Add a customer"
            isLabelHidden
            blankLabel="Add a customer"
            value={null}
            isDisabled={createTask.isRunning}
            only={({ id }) => links.every((link) => link.customerId !== id)}
            onChange={createTask.start}
          />
        )
      }
    />
  );
});
