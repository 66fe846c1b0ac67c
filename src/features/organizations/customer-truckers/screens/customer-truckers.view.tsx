import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { CustomerTruckerForm } from '@features/record-controls/pickers/customer-trucker-form';
import { isPresent } from '@lib/values/presence';
import { CustomerRoute } from '@session/perspectives/customer-route';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Dialog } from '@ui/overlays/dialog';
import { PageLayout } from '@ui/page/page-layout';
import { useState } from 'react';
import { CustomerTruckersRoute } from './customer-truckers.route';

export const CustomerTruckersView = routeView(CustomerTruckersRoute, ({ route, modelTask }) => {
  const customer = route.enclosing(CustomerRoute).modelTask.value;
  const [isAdding, setIsAdding] = useState(false);
  // The managers of a customer may open its truckers' pages, and see there what the branch pays. So the branch chooses them.
  const canAdd = useService(SessionUser).isMemberOfBranch;

  return (
    <PageLayout
      title="Truckers"
      subtitle="The truckers that work for this customer directly"
      icon="trucker"
      actions={
        canAdd && (
          <Btn variant="primary" icon="plus" isDisabled={!modelTask.value} onClick={() => setIsAdding(true)}>
            Add Trucker
          </Btn>
        )
      }
    >
      <LoadedList
        aria-label="Truckers"
        from={modelTask}
        items={route.sortedCustomerTruckers}
        empty={{
          icon: 'trucker',
          title: 'No truckers yet',
          description: canAdd ? "Add one of the branch's truckers." : 'The branch adds them.',
        }}
      >
        {(link) => (
          <ListItem
            link={{ to: '~truckers.show.edit', params: { customer_trucker_id: link.id } }}
            title={link.trucker?.companyName}
            subtitle={
              isPresent(route.vendorIdOf(link)) ? `Vendor ID ${route.vendorIdOf(link) ?? ''}` : 'No vendor ID'
            }
            actions={<DeleteBtn model={link} confirmationLabel="Remove Trucker" />}
          />
        )}
      </LoadedList>

      {isAdding && customer && (
        <Dialog title="Add Trucker" size="sm" onClose={() => setIsAdding(false)}>
          <CustomerTruckerForm
            customer={customer}
            onDone={() => {
              setIsAdding(false);
              // Reloads the vendor ids, because a trucker that was removed earlier may still have one.
              modelTask.reload();
            }}
          />
        </Dialog>
      )}
    </PageLayout>
  );
});
