import { useViewState } from '@core/views/use-view-state';
import { useQueryAll } from '@data/loading/use-query-all';
import { InvoiceRow } from '@features/invoicing/lists/invoice-row';
import { standingInvoices } from '@records/invoices/standing-invoices';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextInput } from '@ui/inputs/text-input';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { TenderReRating } from '../tender-re-rating';

export const ReRatingView = observer(function ReRatingView() {
  const state = useViewState(TenderReRating);

  return (
    <PageLayout
      title="Invoiced Tender Re-rating"
      subtitle="Prices invoiced work again, and updates its invoices"
      icon="invoice"
      width="narrow"
    >
      <Card title="Tenders">
        <CardBody>
          <form
            className="grid grid-cols-1 gap-4"
            onSubmit={(event) => {
              event.preventDefault();
              state.validateTenderIdsTask.start();
            }}
          >
            <TextInput
              label="Tender IDs"
              hint="Separate them with commas."
              isDisabled={state.reRateTask.isRunning}
              value={state.tenderIdsInput}
              onChange={state.setInput}
            />
            <Checkbox
              label="Apply the current rates"
              value={state.reRate}
              onChange={(isOn) => state.setFlag('reRate', isOn)}
            />
            <Checkbox
              label="Apply the current driver day time card constraints"
              value={state.reConstrain}
              onChange={(isOn) => state.setFlag('reConstrain', isOn)}
            />
            {state.invalidIds.length > 0 && (
              <AlertBox tone="red" className="wrap-anywhere">
                Not invoiced tenders: {state.invalidIds.map((id) => `"${id}"`).join(', ')}
              </AlertBox>
            )}
            <Btn type="submit" className="justify-self-end" isPending={state.validateTenderIdsTask.isRunning}>
              Find Invoices
            </Btn>
          </form>
        </CardBody>
      </Card>

      {state.isValid && <TenderInvoices state={state} />}
    </PageLayout>
  );
});

const TenderInvoices = observer(function TenderInvoices({ state }: { state: TenderReRating }) {
  const invoices = useQueryAll('invoice', {
    filter: { tender: state.tenderIds.join(',') },
    include: 'buyer,seller',
    sort: 'id',
  });

  return (
    <Card title="Invoices" subtitle={`To be updated: ${state.labels.label}`}>
      <LoadedList
        aria-label="Invoices"
        size="sm"
        from={invoices}
        items={standingInvoices(invoices.value ?? [])}
        empty={{ icon: 'invoice', title: 'No invoices' }}
      >
        {(invoice) => <InvoiceRow invoice={invoice} />}
      </LoadedList>
      <CardBody className="grid grid-cols-1 gap-3">
        <ServerErrors errors={state.reRateTask.serverErrors} />
        {state.messages.length > 0 && (
          <AlertBox tone="blue" className="whitespace-pre-line">
            {state.messages.join('\n')}
          </AlertBox>
        )}
        <Btn
          variant="primary"
          className="justify-self-end"
          isPending={state.reRateTask.isRunning}
          onClick={() => state.reRateTask.start(invoices.retry)}
        >
          {state.labels.recomputeLabel}
        </Btn>
      </CardBody>
    </Card>
  );
});
