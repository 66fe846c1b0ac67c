import { routeView } from '@core/router/route-view';
import type { Ticket } from '@features/tickets/statuses/ticket-status';
import { uniq } from '@lib/lists/uniq';
import { pluralize } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { TextLink } from '@ui/navigation/text-link';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { StatusBadge } from '@ui/status/status-badge';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { SupplierTicketsRoute } from './supplier-tickets.route';

function quantityColumns(tickets: readonly Ticket[]): Column<Ticket>[] {
  return uniq(compact(tickets.map(({ unitOfMeasure }) => unitOfMeasure?.name)))
    .toSorted()
    .map((unit) => ({
      header: pluralize(unit),
      type: 'number',
      cell: (ticket) =>
        ticket.materialUnitOfMeasureQuantities
          .find((each) => each.unitOfMeasureName === unit)
          ?.quantity?.toFixed(2),
    }));
}

export const SupplierTicketsView = routeView(SupplierTicketsRoute, ({ screen, modelTask }) => {
  const formatDateTime = useFormatDateTime();
  const timeOf = (ticket: Ticket) =>
    formatDateTime(ticket.transactionAt, 'MMM D, h:mm A', { timeZone: zoneOf(ticket) });

  return (
    <PageLayout
      title="Tickets"
      icon="material-transaction"
      width="full"
      toolbar={<ListFilters screen={screen} shownCount={3} />}
    >
      <LoadedItems
        from={modelTask}
        items={
          screen.showNonOvan === 'false'
            ? modelTask.value?.filter((ticket) => ticket.jobProductionPlanId)
            : undefined
        }
        empty={emptyOrNoMatches(screen, {
          icon: 'material-transaction',
          title: 'No tickets yet',
          description: "Every load that leaves or enters one of this supplier's sites shows here.",
        })}
      >
        {(tickets) => (
          <DataTable
            aria-label="Tickets"
            rows={tickets}
            columns={[
              {
                header: 'Ticket',
                cell: (ticket) => (
                  <>
                    <TextLink
                      to={
                        ticket.status === 'editing'
                          ? '~material-transactions.show.edit'
                          : '~material-transactions.show'
                      }
                      params={{ material_transaction_id: ticket.id }}
                    >
                      {ticket.ticketNumber ?? 'No number'}
                    </TextLink>
                    <span className="block text-xs text-ink-subtle sm:hidden">{timeOf(ticket)}</span>
                  </>
                ),
              },
              { header: 'Time', isWideOnly: true, cell: timeOf },
              ...quantityColumns(tickets),
              {
                header: 'Status',
                cell: (ticket) => <StatusBadge status={ticket.isVoided ? 'voided' : ticket.status} />,
              },
              { header: 'Material', isWideOnly: true, cell: ({ materialType }) => materialType?.name },
              {
                header: 'From',
                className: 'min-w-32 whitespace-normal',
                isWideOnly: true,
                cell: ({ trip }) => trip?.origin?.name,
              },
              {
                header: 'To',
                className: 'min-w-32 whitespace-normal',
                isWideOnly: true,
                cell: ({ trip }) => trip?.destination?.name,
              },
              {
                header: 'Customer',
                className: 'min-w-32 whitespace-normal',
                isWideOnly: true,
                cell: ({ jobProductionPlan }) => jobProductionPlan?.customer?.companyName,
              },
            ]}
          />
        )}
      </LoadedItems>
    </PageLayout>
  );
});
