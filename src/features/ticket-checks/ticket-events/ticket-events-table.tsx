import { derived } from '@core/reactive/derived';
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import {
  equipmentOf,
  isUserSourced,
  jobOf,
  jobShiftOf,
  shiftOf,
} from '@features/ticket-checks/review/listed-ticket';
import type { Zone } from '@lib/dates/zone';
import { countedLoads, isCountedTicket } from '@lib/hauling/tickets';
import { formatKey } from '@lib/labels/key-labels';
import { sumBy } from '@lib/numbers/statistics';
import { IdleDetector } from '@platform/idle/idle-detector';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import type { SiteEvent } from '@records/shifts/site-event';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { zoneOf } from '@records/zones/zone-of';
import { CUSTOMER } from '@session/navigation/perspectives';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { LoadingBar } from '@ui/loading/loading-bar';
import { TextLink } from '@ui/navigation/text-link';
import { StatusBadge } from '@ui/status/status-badge';
import { DataTable } from '@ui/tables/data-table';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect } from 'react';
import { SiteEventsInView } from './site-events-in-view';
import { TicketVerdict } from './ticket-verdict';

interface Props {
  tickets: readonly UserSourcedTicket[];
  showsEvent?: (event: SiteEvent) => boolean;
  /** Offers to delete the events that the user may delete. */
  canDelete?: boolean;
}

/** Tickets with their trucks, their inspections and what was recorded at the sites. */
export const TicketEventsTable = observer(function TicketEventsTable({
  tickets,
  showsEvent,
  canDelete,
}: Props) {
  const formatDateTime = useFormatDateTime();
  const events = useViewState(SiteEventsInView, { showsEvent });
  const timeZoneOf = (ticket: UserSourcedTicket) => ({
    timeZone: shiftOf(ticket)?.timeZoneId ?? zoneOf(ticket),
  });

  const loadedAt = (ticket: UserSourcedTicket) =>
    formatDateTime(ticket.transactionAt, 'MMM D, h:mm A', timeZoneOf(ticket));

  return (
    <DataTable
      aria-label="Tickets and their site events"
      rows={tickets}
      columns={[
        {
          header: 'Ticket',
          value: (ticket) => ticket.ticketNumber,
          cell: (ticket) => (
            <>
              {ticket.ticketNumber}{' '}
              {!isCountedTicket(ticket) && (
                <StatusBadge size="xs" status={ticket.isVoided ? 'voided' : ticket.status} />
              )}
              <span className="block text-xs text-ink-subtle sm:hidden">{loadedAt(ticket)}</span>
            </>
          ),
        },
        { header: 'Loaded', isWideOnly: true, value: (ticket) => ticket.transactionAt, cell: loadedAt },
        {
          header: 'Tons',
          type: 'number',
          format: { precision: 2 },
          total: (items) => sumBy(countedLoads(items), 'tons'),
          isWideOnly: true,
          value: (ticket) => ticket.tons,
        },
        {
          header: 'Site events',
          className: 'max-sm:min-w-40 max-sm:whitespace-normal',
          cell: (ticket) => (
            <SiteEvents
              key={ticket.id}
              ticketId={ticket.id}
              {...{ events, canDelete }}
              {...timeZoneOf(ticket)}
            />
          ),
        },
        {
          header: 'Inspected',
          isWideOnly: true,
          value: (ticket) => ticket.isInspected,
          cell: (ticket) => <TicketVerdict ticketId={ticket.id} />,
        },
        { header: 'Plan', isWideOnly: true, className: 'min-w-32 whitespace-normal', cell: planLinkOf },
        { header: 'Truck', isWideOnly: true, cell: shiftLinkOf },
        {
          header: 'Source',
          isWideOnly: true,
          value: (ticket) => (isUserSourced(ticket) ? 'By hand' : 'Imported'),
        },
      ]}
    />
  );
});

interface SiteEventsProps extends Pick<Props, 'canDelete'> {
  ticketId: string;
  events: SiteEventsInView;
  timeZone: Zone;
}

const SiteEvents = observer(function SiteEventsOfTicket(props: SiteEventsProps): ReactNode {
  const { ticketId, events, timeZone, canDelete } = props;
  const formatDateTime = useFormatDateTime();
  // Loads again when the user returns, because the truck may have arrived meanwhile.
  const { returnCount } = useService(IdleDetector);
  useEffect(() => events.see(ticketId), [events, ticketId, returnCount]);
  if (!derived(() => events.hasLoaded(ticketId))) return <LoadingBar />;

  return events.byTicket.get(ticketId)?.map((event) => (
    <div key={event.id} className="flex items-center justify-between gap-2">
      <span>
        <Facts
          of={[
            formatDateTime(event.eventAt, 'LT', { timeZone }),
            formatKey(event.eventType),
            formatKey(event.eventKind),
          ]}
        />
      </span>
      {canDelete && event.meta.current_user_can_destroy && <DeleteBtn model={event} size="xs" />}
    </div>
  ));
});

function planLinkOf(ticket: UserSourcedTicket) {
  const { customerId, jobProductionPlanId: planId } = jobOf(ticket) ?? {};
  if (!customerId || !planId) return null;

  return (
    <TextLink
      to={`${CUSTOMER}.job-production-plans.show`}
      params={{ customer_id: customerId, job_production_plan_id: planId }}
    >
      {jobShiftOf(ticket)?.jobProductionPlanJobName || planId}
    </TextLink>
  );
}

function shiftLinkOf(ticket: UserSourcedTicket) {
  const customerId = jobOf(ticket)?.customerId;
  const shiftId = jobShiftOf(ticket)?.acceptedCustomerTenderJobScheduleShiftId;
  if (!customerId || !shiftId) return equipmentOf(ticket);

  return (
    <TextLink to={`${CUSTOMER}.shifts.show`} params={{ customer_id: customerId, shift_id: shiftId }}>
      {equipmentOf(ticket) || 'Shift'}
    </TextLink>
  );
}
