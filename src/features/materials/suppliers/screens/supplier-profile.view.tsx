import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { Masking } from '@data/masking/masking';
import { yesNo } from '@lib/labels/value-labels';
import { completeHref } from '@lib/links/safe-href';
import { sortBy } from '@lib/lists/sort-by';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { OutsideLink } from '@ui/navigation/outside-link';
import { MenuItem } from '@ui/overlays/menu';
import { RecordPage } from '@ui/page/record-page';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';

export const SupplierProfileView = observer(function SupplierProfileView() {
  const canEdit = useService(SessionUser).isManagerOfMaterialSupplier;
  const masking = useService(Masking);

  return (
    <RecordPage
      from={useRoute(MaterialSupplierRoute).modelTask}
      title="Material Supplier"
      icon="material-supplier"
      header={(supplier) => ({
        title: supplier.name,
        status: !supplier.isActive && <Badge>Inactive</Badge>,
        actions: canEdit && (
          <BtnLinkTo to="~material-suppliers.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
        menu: canEdit && supplier.canDelete && (
          <MenuItem link={{ to: '~material-suppliers.show.edit.destroy' }} icon="trash-alt" isDestructive>
            Delete
          </MenuItem>
        ),
      })}
    >
      {(supplier) => (
        <>
          <Card title="Details">
            <CardRow label="Phone number">{supplier.phoneNumberFormatted}</CardRow>
            <CardRow label="Website">
              {supplier.url && <OutsideLink href={completeHref(supplier.url)}>{supplier.url}</OutsideLink>}
            </CardRow>
            <CardRow label="External ID">{supplier.externalMaterialSupplierId}</CardRow>
            <CardRow label="Ticket integration">{yesNo(supplier.materialTransactionIntegration)}</CardRow>
            <CardRow label="Controlled by the branch">{yesNo(supplier.isControlledByBroker)}</CardRow>
            <CardRow label="Mix design required for">
              {supplier.baseMaterialTypesRequiringMixDesign
                .map((name) => masking.shown('material-type', name))
                .join(', ')}
            </CardRow>
          </Card>

          <Card title="Material Sites">
            {supplier.materialSites.length === 0 ? (
              <EmptyState title="No material sites yet" isCompact />
            ) : (
              <List aria-label="Material sites">
                {sortBy(supplier.materialSites, 'name').map((site) => (
                  <ListItem
                    key={site.clientId}
                    link={{ to: '~material-sites.show', params: { material_site_id: site.id } }}
                    title={site.name}
                    subtitle={site.address}
                    aside={!site.isActive && <Badge>Inactive</Badge>}
                  />
                ))}
              </List>
            )}
          </Card>
        </>
      )}
    </RecordPage>
  );
});
