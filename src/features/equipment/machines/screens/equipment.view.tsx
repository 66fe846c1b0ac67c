import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { EquipmentRequirementHistory } from '@features/crews/schedules/equipment-requirement-history';
import { EquipmentSchedule } from '@features/crews/schedules/resource-schedule';
import { WeekRoute } from '@features/crews/schedules/week-screen';
import { ResourceUnavailabilities } from '@features/people/unavailabilities/resource-unavailabilities';
import { formatKey } from '@lib/labels/key-labels';
import { yesNo } from '@lib/labels/value-labels';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { EquipmentIncidents } from '../equipment-incidents';
import { EquipmentMoves } from '../equipment-moves';
import { OwnershipButton } from '../ownership-button';
import { WhereaboutsCard } from '../whereabouts-card';
import { EquipmentRoute } from './equipment.route';

export const EquipmentView = routeView(WeekRoute, ({ screen }) => (
  <RecordPage
    from={useRoute(EquipmentRoute).modelTask}
    title="Equipment"
    icon="equipment"
    header={(piece) => ({
      title: piece.nickname,
      subtitle: joinPresent([piece.externalId, piece.classificationName], ' · '),
      status: (
        <>
          {piece.isRented && <Badge>Rented</Badge>}
          {!piece.isActive && <Badge>Inactive</Badge>}
        </>
      ),
      actions: (
        <>
          <OwnershipButton equipment={piece} />
          <BtnLinkTo to="~equipments.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        </>
      ),
    })}
  >
    {(piece) => (
      <>
        <div className="grid grid-cols-1 items-start gap-4 xl:grid-cols-2">
          <Card title="Details">
            <CardRow label="Make and model">
              {joinPresent([piece.year, piece.manufacturerName, piece.modelDescription], ' ')}
            </CardRow>
            <CardRow label="Serial number">{piece.serialNumber}</CardRow>
            <CardRow label="Weight">
              {piece.weightLbs ? `${formatNumber(piece.weightLbs)} lbs` : null}
            </CardRow>
            <CardRow label="Mobilization">{formatKey(piece.calculatedMobilizationMethod)}</CardRow>
            <CardRow label="Off road">{yesNo(piece.isOffRoad)}</CardRow>
            <CardRow label="Group">{piece.groupName}</CardRow>
            {piece.description && <CardRow label="Description">{piece.description}</CardRow>}
          </Card>
          <WhereaboutsCard equipment={piece} />
        </div>

        <EquipmentSchedule equipment={piece} address={screen} />
        <ResourceUnavailabilities resource={piece} />
        <EquipmentRequirementHistory equipmentId={piece.id} />
        <EquipmentIncidents equipmentId={piece.id} />
        <EquipmentMoves equipmentId={piece.id} week={screen} />
      </>
    )}
  </RecordPage>
));
