import { assign } from '@core/reactive/assign';
import { routeView } from '@core/router/route-view';
import { Store } from '@data/store/store';
import { accountingOf, partyOf } from '@features/invoicing/lists/invoicing-party';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { CombinedDownload } from '../combined-download';
import { labelOfKind } from '../invoice-kinds';
import { BatchListRoute } from './batch-list.route';
import { BatchesRoute } from './batches.route';

export const BatchListView = routeView(BatchListRoute, ({ route, screen, modelTask }) => {
  const formatWhen = useFormatWhen();
  const days = route.enclosing(BatchesRoute).screen;

  return (
    <PageLayout
      title="Invoice Batches"
      subtitle={`Invoices that go to ${accountingOf(partyOf(route), route.use(Store))} together`}
      icon="file-spreadsheet"
      toolbar={<ListFilters screen={screen} shownCount={1} />}
      actions={
        <>
          <BtnLinkTo to="~invoices.truckers.create-batch">Batch Trucker Invoices</BtnLinkTo>
          <BtnLinkTo to="~invoices.create-batch" variant="primary" icon="plus">
            New Batch
          </BtnLinkTo>
        </>
      }
      aside={
        <CombinedDownload
          party={partyOf(route)}
          range={days}
          setDateRange={({ startOn, endOn }) => assign(days, { startOn, endOn })}
        />
      }
    >
      <LoadedList
        aria-label="Invoice batches"
        size="sm"
        from={modelTask}
        empty={emptyOrNoMatches(screen, {
          icon: 'file-spreadsheet',
          title: 'No batches yet',
          description: 'A batch hands invoices to accounting together.',
        })}
      >
        {(batch) => (
          <ListItem
            link={{ to: '~invoice-batches.show', params: { invoice_batch_id: batch.id } }}
            title={`Batch #${batch.id}`}
            subtitle={
              <Facts
                of={[
                  formatWhen(batch.createdAt),
                  batch.formattedInvoiceTypes &&
                    `${batch.formattedInvoiceTypes.split(',').map(labelOfKind).join(' and ')} invoices`,
                ]}
              />
            }
            aside={<StatusBadge status={batch.status} />}
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
