import { useService } from '@core/services/use-service';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import { canWork } from '@lib/hauling/who-can-work';
import { sortBy } from '@lib/lists/sort-by';
import { SessionUser } from '@session/user/session-user';
import { observer } from 'mobx-react-lite';
import { LinkList } from './link-list';
import { useProjectLinks } from './use-project-links';

const QUERY = { include: 'customer,project', meta: { project_customer: 'current_user_can_destroy' } };

export const ProjectCustomers = observer(function ProjectCustomers({ projectId }: { projectId: string }) {
  const { isMemberOfBranch } = useService(SessionUser);
  const { load, links, adderProps } = useProjectLinks('project-customer', projectId, QUERY, (customerId) => ({
    projectId,
    customerId,
  }));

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
            {...adderProps}
            label="Add a customer"
            blankLabel="Add a customer"
            only={(customer) => canWork(customer) && links.every((link) => link.customerId !== customer.id)}
          />
        )
      }
    />
  );
});
