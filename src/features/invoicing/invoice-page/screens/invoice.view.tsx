import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { InvoiceBatchingCard } from '@features/invoicing/batches/invoice-batching-card';
import { partyOf } from '@features/invoicing/lists/invoicing-party';
import { TRUCKER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { PrintWhenReadyButton } from '@ui/buttons/print-when-ready-button';
import { Card, CardBody } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { CardDetails } from '../card-details';
import { InvoiceHistory } from '../invoice-history';
import { InvoicePayments } from '../invoice-payments';
import { InvoiceSummary, PrintedLines } from '../invoice-summary';
import { InvoiceTickets } from '../invoice-tickets';
import { LinesTable } from '../lines-table';
import { SubtotalsTable } from '../subtotals-table';
import { InvoiceBodyRoute } from './invoice-body.route';
import { InvoiceRoute } from './invoice.route';

const VIEWS = [
  { value: 'compact', label: 'Compact' },
  { value: 'detailed', label: 'Detailed' },
  { value: 'compact,detailed', label: 'Both' },
];

export const InvoiceView = routeView(InvoiceBodyRoute, ({ route, screen }) => {
  const user = useService(SessionUser);
  const party = partyOf(route);
  const { isPrintingRequested, isReadyToPrint, cancelPrintMode } = route;
  const views = screen.selectedInvoiceView.split(',');
  const isDetailed = views.includes('detailed');
  const isCompact = views.includes('compact') || !isDetailed;

  return (
    <RecordPage
      from={route.enclosing(InvoiceRoute).modelTask}
      title="Invoice"
      icon="invoice"
      header={(invoice) => ({
        title: `Invoice #${invoice.id}`,
        status: <StatusBadge status={invoice.status} />,
        actions: (
          <>
            {party.type === 'trucker' && (
              <BtnLinkTo to={`${TRUCKER}.invoices.show.history`}>History</BtnLinkTo>
            )}
            <PrintWhenReadyButton
              {...{ isPrintingRequested, isReadyToPrint, cancelPrintMode }}
              onPrintRequested={() => route.getPrintReadyTask.start()}
            />
          </>
        ),
        toolbar: !isPrintingRequested && (
          <BtnGrp
            aria-label="View"
            className="print:hidden"
            options={VIEWS}
            selected={screen.selectedInvoiceView}
            onSelect={(view: string) => (screen.selectedInvoiceView = view)}
          />
        ),
        aside: isPrintingRequested ? undefined : (
          <div className="contents print:hidden">
            {party.type !== 'trucker' && user.canProcessInvoiceBatches && (
              <InvoiceBatchingCard invoice={invoice} party={party} />
            )}
            {party.type !== 'customer' && invoice.isA('trucker-invoice') && (
              <InvoicePayments invoice={invoice} />
            )}
            {party.type !== 'trucker' && <InvoiceHistory invoice={invoice} title="History" />}
          </div>
        ),
      })}
    >
      {(invoice) => (
        <>
          <InvoiceSummary invoice={invoice} />
          {isCompact &&
            (isPrintingRequested ? <PrintedLines invoice={invoice} /> : <LinesTable invoice={invoice} />)}
          {isDetailed && <CardDetails invoice={invoice} areAllOpen={isPrintingRequested} />}
          {/* Not printed, because the company that gets the invoice has other cost codes. */}
          {!isPrintingRequested && (
            <div className="contents print:hidden">
              <SubtotalsTable invoice={invoice} />
              <Card>
                <CardSection title="Tickets">
                  <CardBody>
                    <InvoiceTickets invoiceId={invoice.id} />
                  </CardBody>
                </CardSection>
              </Card>
            </div>
          )}
        </>
      )}
    </RecordPage>
  );
});
