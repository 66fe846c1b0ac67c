import { useRoute } from '@core/router/use-route';
import { AssociatedPlans } from '@features/plans/reports/associated-plans';
import { yesNo } from '@lib/labels/value-labels';
import { capitalize } from '@lib/text/casing';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { ShowAddressMap } from '@ui/addresses/show-address-map';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardAddressRow } from '@ui/cards/card-address-row';
import { CardRow } from '@ui/cards/card-row';
import { MenuItem } from '@ui/overlays/menu';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { JobSiteRoute } from './job-site.route';

export const JobSiteView = observer(function JobSiteView() {
  const formatDateTime = useFormatDateTime();

  return (
    <RecordPage
      from={useRoute(JobSiteRoute).modelTask}
      title="Job Site"
      icon="job-site"
      header={(site) => ({
        title: site.name,
        subtitle: site.addressBrief,
        status: !site.isActive && <Badge>Inactive</Badge>,
        actions: (
          <BtnLinkTo to="~job-sites.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
        menu: site.canDelete && (
          <MenuItem link={{ to: '~job-sites.show.destroy' }} icon="trash-alt" isDestructive>
            Delete
          </MenuItem>
        ),
      })}
    >
      {(site) => (
        <>
          <Card title="Location">
            <ShowAddressMap model={site} />
            <CardAddressRow latitude={site.addressLatitude} longitude={site.addressLongitude}>
              {site.address}
            </CardAddressRow>
            {site.materialSite && <CardRow label="Material site">{site.materialSite.name}</CardRow>}
          </Card>

          <Card title="Details">
            <CardRow label="External job number">{site.externalJobNumber}</CardRow>
            <CardRow label="Phone number">{site.phoneNumberFormatted}</CardRow>
            <CardRow label="Notes">{site.notes}</CardRow>
            <CardRow label="Time card approval" valueIfBlank="Same as the customer">
              {capitalize(site.defaultTimeCardApprovalProcess)}
            </CardRow>
            <CardRow label="Stockpiling">{yesNo(site.isStockpiling)}</CardRow>
            <CardRow label="Created">{formatDateTime(site.createdAt, 'll')}</CardRow>
          </Card>

          <AssociatedPlans modelName="job-site" id={site.id} filters={{ 'is-template': false }} />
        </>
      )}
    </RecordPage>
  );
});
