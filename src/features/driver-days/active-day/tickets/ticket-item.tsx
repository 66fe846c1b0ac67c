import { countedLoads, unitOfMeasureQuantityTotal } from '@lib/hauling/tickets';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { countOf, pluralize } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { useFormatDateTime, useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { TRUCKER } from '@session/navigation/perspectives';
import { Btn } from '@ui/buttons/btn';
import { ListItem } from '@ui/lists/list-item';
import { MapLink } from '@ui/navigation/map-link';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import type { DayProps } from '../active-day';
import { EditTicketDialog } from '../dialogs';
import type { DayTicket } from '../records/driver-day-tickets';

/** Returns the total for each unit, such as "63.20 tons". */
function quantitiesOf(tickets: readonly DayTicket[]): string[] {
  const units = tickets.flatMap((ticket) =>
    ticket.materialUnitOfMeasureQuantities.map((each) => each.unitOfMeasure?.name),
  );

  return uniq(compact(units)).map(
    (unit) =>
      `${formatNumber(unitOfMeasureQuantityTotal(tickets, unit), { precision: 2 })} ${pluralize(unit.toLowerCase())}`,
  );
}

export function totalsOf(tickets: readonly DayTicket[]): string {
  const loads = countedLoads(tickets);

  return joinPresent([countOf(loads.length, 'ticket'), ...quantitiesOf(loads)], ' · ');
}

export const TicketItem = observer(function TicketItem({
  day,
  ticket,
  children,
}: DayProps & { ticket: DayTicket; children?: ReactNode }) {
  const formatDateTime = useFormatDateTime();
  const formatWhen = useFormatWhen();
  const [isEditing, setIsEditing] = useState(false);
  const { trip, diversion } = ticket;
  const shift = day.tenderJobScheduleShifts.find(({ id }) => id === ticket.tenderJobScheduleShiftId);

  function afterSave() {
    setIsEditing(false);
    day.reloadDriverDay();
  }

  return (
    <ListItem
      link={
        shift && {
          to: `${TRUCKER}.shifts.show.material-transactions.show`,
          params: { ...shift.pageParams, material_transaction_id: ticket.id },
        }
      }
      title={joinPresent([ticket.ticketNumber ?? 'No number', ...quantitiesOf([ticket])], ' · ')}
      subtitle={
        <Facts
          of={[
            formatDateTime(ticket.transactionAt, 'LT', { timeZone: zoneOf(ticket) }),
            ticket.materialType?.displayName,
            trip?.destination && <>to {trip.destination.name}</>,
            ticket.isFromPlant && 'From the plant',
          ]}
        />
      }
      aside={<StatusBadge status={ticket.isVoided ? 'voided' : ticket.status} />}
      actions={
        ticket.waitsForDriver && (
          <Btn icon="edit" onClick={() => setIsEditing(true)}>
            Correct
          </Btn>
        )
      }
    >
      {diversion && (
        <div className="whitespace-pre-line">
          <p className="font-medium text-warning-ink">
            {formatNumber(diversion.divertedTons, { precision: 2 })} tons diverted to{' '}
            <MapLink
              latitude={diversion.newJobSite?.addressLatitude}
              longitude={diversion.newJobSite?.addressLongitude}
            >
              {diversion.newJobSite?.name}
            </MapLink>
            {diversion.newDeliveryDate && ` on ${formatWhen(diversion.newDeliveryDate)}`}
          </p>
          {diversion.driverInstructions}
        </div>
      )}
      {children}
      {isEditing && (
        <EditTicketDialog
          ticketId={ticket.id}
          afterSave={afterSave}
          afterDelete={afterSave}
          onClose={() => setIsEditing(false)}
        />
      )}
    </ListItem>
  );
});
