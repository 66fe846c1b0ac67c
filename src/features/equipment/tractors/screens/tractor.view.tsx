import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { ReadingsReport } from '@features/equipment/readings/readings-report';
import { ResourceUnavailabilities } from '@features/people/unavailabilities/resource-unavailabilities';
import { formatKey } from '@lib/labels/key-labels';
import { yesNo } from '@lib/labels/value-labels';
import { joinPresent } from '@lib/text/join';
import { ShowAddressMap } from '@ui/addresses/show-address-map';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { ListFilters } from '@ui/filters/list-filters';
import { TextLink } from '@ui/navigation/text-link';
import { MenuItem } from '@ui/overlays/menu';
import { PageLayout } from '@ui/page/page-layout';
import { RecordPage } from '@ui/page/record-page';
import { TractorPageRoute } from './tractor-pages.route';
import { TractorRoute } from './tractor.route';

export const TractorView = routeView(TractorPageRoute, ({ screen }) => (
  <RecordPage
    from={useRoute(TractorRoute).modelTask}
    title="Tractor"
    icon="tractor"
    header={(tractor) => ({
      title: joinPresent(['Tractor', tractor.number], ' '),
      status: !tractor.inService && <Badge>Out of service</Badge>,
      actions: (
        <BtnLinkTo to="~tractors.show.edit" icon="edit">
          Edit
        </BtnLinkTo>
      ),
      menu: tractor.currentUserCanDestroy === true && (
        <MenuItem link={{ to: '~tractors.show.destroy' }} icon="trash-alt" isDestructive>
          Delete
        </MenuItem>
      ),
    })}
  >
    {(tractor) => (
      <>
        <Card title="Details">
          <CardRow label="Plate">
            {joinPresent([tractor.plateJurisdictionCode, tractor.plateNumber], ' ')}
          </CardRow>
          <CardRow label="Apportioned">{yesNo(tractor.apportioned)}</CardRow>
          <CardRow label="Model year">{tractor.truckModelYear}</CardRow>
          <CardRow label="Color">{formatKey(tractor.colorName)}</CardRow>
          {tractor.trailers.map(({ id, clientId, name }) => (
            <CardRow key={clientId} label="Trailer">
              <TextLink to="~trailers.show" params={{ trailer_id: id }}>
                {name}
              </TextLink>
            </CardRow>
          ))}
          {tractor.brokeredTractor && (
            <CardRow label="Brokered tractor">
              {joinPresent(
                [tractor.brokeredTractor.name, tractor.brokeredTractor.trucker?.companyName],
                ', ',
              )}
            </CardRow>
          )}
          <CardRow label="Parking address" valueIfBlank="The trucker's address">
            {tractor.parkingAddress}
          </CardRow>
          <ShowAddressMap model={tractor} addressProperty="parkingAddress" />
        </Card>

        <ResourceUnavailabilities resource={tractor} />

        <PageLayout title="Readings" toolbar={<ListFilters screen={screen} />}>
          <ReadingsReport period={screen.period} tractorId={tractor.id} />
        </PageLayout>
      </>
    )}
  </RecordPage>
));
