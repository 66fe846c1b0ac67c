import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { PageDirectory } from '@features/shell/page-directory/page-directory';
import { formatPhoneNumber } from '@lib/text/format-phone-number';
import { SessionUser } from '@session/user/session-user';
import { ShowAddressMap } from '@ui/addresses/show-address-map';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardAddressRow } from '@ui/cards/card-address-row';
import { CardRow } from '@ui/cards/card-row';
import { MenuItem } from '@ui/overlays/menu';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { MaterialSiteRoute } from '../material-site.route';
import { SiteLink } from '../site-link';

export const SiteView = observer(function SiteView() {
  const canEdit = useService(SessionUser).isManagerOfMaterialSupplier;

  return (
    <RecordPage
      from={useRoute(MaterialSiteRoute).modelTask}
      title="Material Site"
      icon="material-site"
      header={(site) => ({
        title: site.name,
        subtitle: site.materialSupplier?.name,
        status: !site.isActive && <Badge>Inactive</Badge>,
        actions: canEdit && (
          <BtnLinkTo to="~material-sites.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
        menu: canEdit && (
          <MenuItem link={{ to: '~material-sites.show.edit.destroy' }} icon="trash-alt" isDestructive>
            Delete
          </MenuItem>
        ),
      })}
    >
      {(site) => (
        <>
          <Card title="Details">
            <ShowAddressMap model={site} />
            <CardAddressRow latitude={site.addressLatitude} longitude={site.addressLongitude}>
              {site.address}
            </CardAddressRow>
            <CardRow label="External ID">{site.externalMaterialSiteId}</CardRow>
            <CardRow label="Operations contact">{site.defaultOperationsContact?.name}</CardRow>
            <CardRow label="Phone number">{formatPhoneNumber(site.phoneNumber ?? '')}</CardRow>
            <CardRow label="CB channel">{site.cbChannel}</CardRow>
            <CardRow label="Notes">{site.notes}</CardRow>
            {site.parent && (
              <CardRow label="Location of">
                <SiteLink site={site.parent} />
              </CardRow>
            )}
          </Card>

          <PageDirectory scope="materialSite" />
        </>
      )}
    </RecordPage>
  );
});
