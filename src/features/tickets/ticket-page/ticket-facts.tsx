import { PlanJumpLink } from '@features/plans/navigation/plan-jump-link';
import { ExtractedValue } from '@features/tickets/photo-texts/extracted-value';
import type { TicketProps } from '@features/tickets/statuses/ticket-status';
import { formatJobLabel } from '@lib/labels/job-labels';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { latLngOfSite } from '@platform/maps/geometry';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { CardRow } from '@ui/cards/card-row';
import { MapLink } from '@ui/navigation/map-link';
import { observer } from 'mobx-react-lite';
import { AllDesignsBtn, TicketMixDesign } from './ticket-mix-design';

const pounds = (weight: number | null | undefined) => (weight ? `${formatNumber(weight)} lbs` : undefined);

/** Shows nothing while a name is loading. The usual dash would say that the ticket has none. */
const blankWhileLoading = (id: Maybe<string>) => (id ? '' : undefined);

/** Shows the ticket's own data, and the haul to which it belongs. */
export const TicketFacts = observer(function TicketFacts({ ticket }: TicketProps) {
  const formatDateTime = useFormatDateTime();
  const { trip, jobProductionPlan: plan, fileAttachments: attachments } = ticket;
  const timeZone = zoneOf(ticket);
  const shift = trip?.tenderJobScheduleShift;

  return (
    <Card title="Load" icon="material-transaction">
      <CardCells>
        {ticket.materialUnitOfMeasureQuantities.map(({ id, quantity, unitOfMeasureName }) => (
          <CardCell
            key={id}
            label={`Quantity (${unitOfMeasureName?.toLowerCase() ?? 'no unit'})`}
            hint={<ExtractedValue isNumber attachments={attachments} value={quantity} />}
          >
            {formatNumber(quantity, { precision: 2 })}
          </CardCell>
        ))}
        <CardCell
          label="Ticket number"
          hint={<ExtractedValue attachments={attachments} value={ticket.ticketNumber} />}
        >
          {ticket.ticketNumber}
        </CardCell>
        <CardCell label="Loaded" hint={formatDateTime(ticket.transactionAt, 'll', { timeZone })}>
          {formatDateTime(ticket.transactionAt, 'LT', { timeZone })}
        </CardCell>
      </CardCells>

      {(['origin', 'destination'] as const).map((end) => {
        const site = trip?.[end] ?? (end === 'origin' ? ticket.materialSite : undefined);
        const place = latLngOfSite(site);

        return (
          <CardRow key={end} label={end === 'origin' ? 'From' : 'To'}>
            {site && (
              <MapLink latitude={place?.lat} longitude={place?.lng}>
                {site.name}
              </MapLink>
            )}
          </CardRow>
        );
      })}
      <CardRow label="Plan" valueIfBlank={blankWhileLoading(ticket.jobProductionPlanId)}>
        {plan && <PlanJumpLink plan={plan}>{formatJobLabel(plan)}</PlanJumpLink>}
      </CardRow>
      <CardRow
        label="Hauled by"
        valueIfBlank={blankWhileLoading(shift?.sellerOperationsContactId ?? shift?.acceptedTruckerId)}
      >
        {joinPresent([shift?.sellerOperationsContact?.name, shift?.acceptedTrucker?.companyName], ' · ')}
      </CardRow>
      <CardRow label="Mix design" actions={<AllDesignsBtn ticket={ticket} />}>
        <TicketMixDesign ticket={ticket} />
      </CardRow>
      <CardRow label="Gross / tare / net">
        {joinPresent([ticket.grossWeightLbs, ticket.tareWeightLbs, ticket.netWeightLbs].map(pounds), ' / ')}
      </CardRow>
      <CardRow label="Source">{ticket.sourceModelName === 'user' ? 'Entered by hand' : 'Imported'}</CardRow>
    </Card>
  );
});
