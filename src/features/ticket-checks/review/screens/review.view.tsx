import { assign } from '@core/reactive/assign';
import { routeView } from '@core/router/route-view';
import { useTask } from '@core/views/use-task';
import { useViewState } from '@core/views/use-view-state';
import { AlsoWaiting } from '@features/record-controls/also-waiting/also-waiting';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { Btn } from '@ui/buttons/btn';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { LoadedItems } from '@ui/states/loaded-items';
import { useMemo, useState } from 'react';
import { exportTickets } from '../export-tickets';
import { SearchFilters } from '../search/search-filters';
import { type Choices, passesChoices, RECORD_CHOICE_KEYS } from '../table/choices';
import { Corrections } from '../table/corrections';
import { TicketChoices } from '../table/ticket-choices';
import { TicketTable } from '../table/ticket-table';
import { TicketReview } from '../ticket-review';
import { ReviewRoute } from './review.route';

const CHOICES_IN_ADDRESS = [...RECORD_CHOICE_KEYS, 'status'] as const;

export const ReviewView = routeView(ReviewRoute, ({ route, screen }) => {
  const branchId = route.param('branch_id');
  const type = route.params.trucker_id ? 'trucker' : 'customer';
  const organization = useMemo(() => ({ type, id: route.param(`${type}_id`) }) as const, [route, type]);
  const hiddenColumns = useMemo(() => [type], [type]);
  const review = useViewState(TicketReview, { branchId, organization, filters: screen });
  const corrections = useViewState(Corrections, {});

  const [salesCustomerId, setSalesCustomerId] = useState('');
  const choices: Choices = { salesCustomerId };
  for (const key of CHOICES_IN_ADDRESS) if (key !== type) choices[key] = screen[key];
  const [isNarrowing, setIsNarrowing] = useState(() => Object.values(choices).some(Boolean));
  const isChosen = (ticket: UserSourcedTicket) => passesChoices(ticket, choices);

  function toggleNarrowing() {
    setIsNarrowing(!isNarrowing);
    if (!isNarrowing) return;

    // Nothing else on the page shows these choices. If they stayed, tickets would be missing without a reason.
    screen.resetQuery('materialType', 'materialSupplier', 'driver', 'status');
    setSalesCustomerId('');
  }

  const exportTask = useTask({ policy: 'drop' }, function* () {
    const tickets = yield* review.ticketsToExport();
    yield* exportTickets(route.app, tickets.filter(isChosen), hiddenColumns);
  });

  const { loading, materialTransactions: all } = review;
  const tickets = all.filter(isChosen);

  return (
    <PageLayout
      title="Tickets"
      subtitle="Unfold a ticket to check it against its photo"
      icon="material-transaction"
      width="full"
      // The store may already hold a few of these tickets. They show while the others are loading.
      isLoading={loading.isComputing && tickets.length > 0}
      actions={
        <>
          <BtnToggle icon="sliders" isActive={isNarrowing} onClick={toggleNarrowing}>
            Narrow
          </BtnToggle>
          <Btn icon="file-download" isPending={exportTask.isRunning} onClick={exportTask.start}>
            Export
          </Btn>
        </>
      }
    >
      <SearchFilters review={review} />

      {isNarrowing && (
        <TicketChoices
          tickets={all}
          {...{ choices, hiddenColumns }}
          onChoose={(key, value) => {
            if (key === 'salesCustomerId') setSalesCustomerId(value);
            else screen[key] = value;
          }}
        />
      )}

      {review.sentBack && (
        <AlsoWaiting
          {...review.sentBack}
          noun="sent-back ticket"
          of={['material-transactions', 'transaction-at']}
          onShow={(startOn) => assign(screen, { showTransactionStatuses: 'rejected', startOn, endOn: '' })}
        />
      )}
      {review.olderWaiting && (
        <AlsoWaiting
          {...review.olderWaiting}
          noun="older ticket"
          of={['material-transactions', 'transaction-at']}
          onShow={(earliestDay) => (screen.startOn = earliestDay)}
        />
      )}

      {review.waitsForConsent && !review.isSearching ? (
        <EmptyState
          icon="material-transaction"
          title="Tickets of every status can take a while to load"
          action={<Btn onClick={() => (review.loadAllTransactions = true)}>Load All Tickets</Btn>}
        />
      ) : (
        <LoadedItems
          from={{
            value: tickets,
            isLoading: loading.isComputing,
            errors: loading.errors,
            retry: loading.retry,
          }}
          empty={{
            icon: 'material-transaction',
            title: 'No such tickets',
            description: 'Try other statuses, another source or other dates.',
          }}
        >
          {(rows) => (
            <TicketTable
              tickets={rows}
              brokerId={branchId}
              corrections={corrections}
              hiddenColumns={hiddenColumns}
              isIncomplete={loading.isComputing || loading.errors.length > 0}
            />
          )}
        </LoadedItems>
      )}
    </PageLayout>
  );
});
