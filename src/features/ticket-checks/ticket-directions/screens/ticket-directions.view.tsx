import { routeView } from '@core/router/route-view';
import { startsAtJobSite } from '@features/driver-movement/ticket-analysis/ticket-haul';
import { NarrowableTickets } from '@features/ticket-checks/review/table/narrowable-tickets';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { DateStepper } from '@ui/dates/date-stepper';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { TicketDirectionsRoute } from './ticket-directions.route';

const DIRECTIONS = [
  { value: 'outbound', label: 'Outbound' },
  { value: 'inbound', label: 'Inbound' },
];

const HIDDEN_COLUMNS: readonly string[] = [];

const directionOf = (ticket: UserSourcedTicket) => (startsAtJobSite(ticket) ? 'inbound' : 'outbound');

export const TicketDirectionsView = routeView(TicketDirectionsRoute, ({ route, screen, modelTask }) => {
  const { materialTransactionDirection: direction } = screen;

  return (
    <PageLayout
      title="Tickets by Direction"
      subtitle="Loads that left a material site, and loads that came to one"
      icon="material-transaction"
      width="full"
      toolbar={
        <div className="flex flex-wrap items-center gap-3">
          <DateStepper value={screen.day} onChange={screen.showDay} />
          <BtnGrp
            aria-label="Direction"
            enableUnselection
            options={DIRECTIONS}
            selected={direction || null}
            onSelect={(chosen) => (screen.materialTransactionDirection = chosen ?? '')}
          />
        </div>
      }
    >
      <LoadedItems
        from={modelTask}
        items={modelTask.value?.filter((ticket) => !direction || directionOf(ticket) === direction)}
        empty={{
          icon: 'material-transaction',
          title: direction ? `No ${direction} loads on this day` : 'No loads on this day',
        }}
      >
        {(tickets) => (
          <NarrowableTickets
            tickets={tickets}
            brokerId={route.param('branch_id')}
            hiddenColumns={HIDDEN_COLUMNS}
          />
        )}
      </LoadedItems>
    </PageLayout>
  );
});
