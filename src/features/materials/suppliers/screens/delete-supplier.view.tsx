import { useRoute } from '@core/router/use-route';
import { organizationDeleted } from '@features/organizations/directory/organization-deleted';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';
import { DeletePage } from '@ui/page/delete-page';
import { observer } from 'mobx-react-lite';

export const DeleteSupplierView = observer(function DeleteSupplierView() {
  return (
    <DeletePage
      from={useRoute(MaterialSupplierRoute).modelTask}
      kind="Material Supplier"
      nameOf={(supplier) => supplier.name}
      cancelTo="~material-suppliers.show.profile"
      doneTo="~material-suppliers"
      afterDelete={organizationDeleted}
    />
  );
});
