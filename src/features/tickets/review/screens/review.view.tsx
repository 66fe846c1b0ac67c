import { assign } from '@core/reactive/assign';
import { routeView } from '@core/router/route-view';
import { useTask } from '@core/views/use-task';
import { useViewState } from '@core/views/use-view-state';
import { AlsoWaiting } from '@features/record-controls/also-waiting/also-waiting';
import { formatKey } from '@lib/labels/key-labels';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { Btn } from '@ui/buttons/btn';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { PageLayout } from '@ui/page/page-layout';
import { Select } from '@ui/selects/select';
import { EmptyState } from '@ui/states/empty-state';
import { LoadedItems } from '@ui/states/loaded-items';
import { useMemo, useState } from 'react';
import { exportTickets } from '../export-tickets';
import { rawSalesCustomerOf } from '../listed-ticket';
import { SearchFilters } from '../search/search-filters';
import { passesChoices, RECORD_CHOICE_KEYS } from '../table/choices';
import { RecordChoice } from '../table/record-choice';
import { TicketTable } from '../table/ticket-table';
import { TicketReview } from '../ticket-review';
import { ReviewRoute } from './review.route';

export const ReviewView = routeView(ReviewRoute, ({ route, screen }) => {
  const branchId = route.param('branch_id');
  const type = route.params.trucker_id ? 'trucker' : 'customer';
  const organization = useMemo(() => ({ type, id: route.param(`${type}_id`) }) as const, [route, type]);
  const hiddenColumns = useMemo(() => [type], [type]);
  const review = useViewState(TicketReview, { branchId, organization, filters: screen });

  const choiceKeys = RECORD_CHOICE_KEYS.filter((key) => key !== type);
  const [isNarrowing, setIsNarrowing] = useState(() =>
    [...choiceKeys, 'status' as const].some((key) => screen[key]),
  );
  const [salesCustomerId, setSalesCustomerId] = useState<string | null>(null);
  const isChosen = (ticket: UserSourcedTicket) =>
    passesChoices(ticket, screen) && (!salesCustomerId || rawSalesCustomerOf(ticket) === salesCustomerId);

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
          <BtnToggle icon="sliders" isActive={isNarrowing} onClick={() => setIsNarrowing(!isNarrowing)}>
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
        <div className="grid grid-cols-[repeat(auto-fill,minmax(9rem,1fr))] gap-3">
          {choiceKeys.map((key) => (
            <RecordChoice key={key} kind={key} value={screen[key]} onChange={(id) => (screen[key] = id)} />
          ))}
          <Select<string>
            label="Status"
            isClearable
            blankLabel="All"
            options={uniq(compact(all.map(({ status }) => status))).map((value) => ({
              value,
              label: formatKey(value),
            }))}
            selectedLabel={formatKey(screen.status)}
            value={screen.status}
            onChange={(status) => (screen.status = status ?? '')}
          />
          <Select<string>
            label="Sales customer"
            isClearable
            blankLabel="All"
            options={uniq(compact(all.map(rawSalesCustomerOf))).map((value) => ({ value, label: value }))}
            selectedLabel={salesCustomerId}
            value={salesCustomerId}
            onChange={setSalesCustomerId}
          />
        </div>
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
          {(rows) => <TicketTable tickets={rows} brokerId={branchId} hiddenColumns={hiddenColumns} />}
        </LoadedItems>
      )}
    </PageLayout>
  );
});
