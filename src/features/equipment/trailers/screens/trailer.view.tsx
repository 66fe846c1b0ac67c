import { useRoute } from '@core/router/use-route';
import { ResourceUnavailabilities } from '@features/people/unavailabilities/resource-unavailabilities';
import { formatKey } from '@lib/labels/key-labels';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { TextLink } from '@ui/navigation/text-link';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { parkingLocationOf, ParkingMap } from '../parking-map';
import { TrailerBadges } from '../trailer-badges';
import { TrailerRoute } from './trailer.route';

export const TrailerView = observer(function TrailerView() {
  return (
    <RecordPage
      from={useRoute(TrailerRoute).modelTask}
      title="Trailer"
      icon="trailer"
      header={(trailer) => ({
        title: joinPresent(['Trailer', trailer.number], ' '),
        subtitle: trailer.trailerClassification?.name,
        status: <TrailerBadges trailer={trailer} />,
        actions: (
          <BtnLinkTo to="~trailers.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
      })}
    >
      {(trailer) => (
        <>
          <Card title="Details">
            <CardRow label="Tractor">
              {trailer.tractor && (
                <TextLink to="~tractors.show" params={{ tractor_id: trailer.tractor.id }}>
                  {trailer.tractor.number}
                </TextLink>
              )}
            </CardRow>
            <CardRow label="Capacity">
              {trailer.capacityLbs ? `${formatNumber(trailer.capacityLbs)} lbs` : null}
            </CardRow>
            <CardRow label="Kind">{formatKey(trailer.kind)}</CardRow>
            <CardRow label="Composition">{formatKey(trailer.composition)}</CardRow>
            <CardRow label="Frame">{formatKey(trailer.frameKind)}</CardRow>
            <CardRow label="Tarp">{formatKey(trailer.tarpKind)}</CardRow>
            {trailer.brokeredTrailer && (
              <CardRow label="Brokered trailer">
                {joinPresent(
                  [trailer.brokeredTrailer.name, trailer.brokeredTrailer.trucker?.companyName],
                  ', ',
                )}
              </CardRow>
            )}
            <CardRow label="Parked at">
              {trailer.parkingAddress || parkingLocationOf(trailer)?.address}
            </CardRow>
            {parkingLocationOf(trailer) && <ParkingMap trailers={[trailer]} />}
          </Card>

          <ResourceUnavailabilities resource={trailer} />
        </>
      )}
    </RecordPage>
  );
});
