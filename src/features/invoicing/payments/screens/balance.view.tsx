import { routeView } from '@core/router/route-view';
import type { RecordOf } from '@core/store/record-types';
import { InvoiceRow } from '@features/invoicing/lists/invoice-row';
import { formatCurrency } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { TRUCKER } from '@session/navigation/perspectives';
import { Card, CardBody } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { Icon } from '@ui/icons/icon';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Spinner } from '@ui/loading/spinner';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { BALANCE_STEPS, BalanceRoute } from './balance.route';

export const BalanceView = routeView(BalanceRoute, ({ route, modelTask }) => (
  <PageLayout
    title="Balance"
    subtitle="What is still open between the branch and this trucker"
    icon="dollar-sign"
  >
    <Loaded from={modelTask} skeleton={<Steps current={route.currentStep} />}>
      {({ unpaidInvoices, uninvoicedTimeCards, shiftsWithoutTimeCards }) => (
        <>
          <Card>
            <CardCells>
              <CardCell label="Unpaid invoices">{formatCurrency(sumBy(unpaidInvoices, 'due'))}</CardCell>
              <CardCell label="Not invoiced yet">
                {formatCurrency(sumBy(uninvoicedTimeCards, 'brokerAmount'))}
              </CardCell>
              <CardCell label="Missing time cards">{shiftsWithoutTimeCards.length}</CardCell>
            </CardCells>
          </Card>
          <OpenItems title="Unpaid Invoices">
            {unpaidInvoices.map(({ invoice, due }) => (
              <InvoiceRow key={invoice.id} invoice={invoice} party="trucker" due={due} />
            ))}
          </OpenItems>
          <OpenItems title="Uninvoiced Time Cards">
            {uninvoicedTimeCards.map((card) => (
              <WorkRow key={card.id} shift={card.tenderJobScheduleShift} card={card} />
            ))}
          </OpenItems>
          <OpenItems title="Shifts Without Time Cards">
            {shiftsWithoutTimeCards.map((shift) => (
              <WorkRow key={shift.id} shift={shift} />
            ))}
          </OpenItems>
        </>
      )}
    </Loaded>
  </PageLayout>
));

function Steps({ current }: { current: number }) {
  return (
    <List aria-label="Steps of the report" size="sm">
      {BALANCE_STEPS.slice(0, current + 1).map((text, index) => (
        <ListItem
          key={text}
          title={text}
          leading={index < current ? <Icon name="check" className="text-success-ink" /> : <Spinner />}
        />
      ))}
    </List>
  );
}

function OpenItems({ title, children }: { title: string; children: readonly ReactNode[] }) {
  return (
    <Card title={title}>
      {children.length > 0 ? (
        <List aria-label={title} size="sm">
          {children}
        </List>
      ) : (
        <CardBody className="text-ink-muted">None.</CardBody>
      )}
    </Card>
  );
}

const WorkRow = observer(function WorkRow({
  shift,
  card,
}: {
  shift: RecordOf<'tender-job-schedule-shift'> | null;
  card?: RecordOf<'time-card'>;
}) {
  const formatDateTime = useFormatDateTime();
  const job = shift?.jobScheduleShift?.job;
  const work = card ?? shift;

  return (
    <ListItem
      link={{
        to: card ? `${TRUCKER}.shifts.show.time-cards.show` : `${TRUCKER}.shifts.show`,
        params: { shift_id: shift?.id ?? null, time_card_id: card?.id },
      }}
      title={job?.jobSite?.name ?? 'Shift'}
      subtitle={
        <Facts
          of={[
            work && formatDateTime(work.startAt, 'lll', { timeZone: zoneOf(work) }),
            job?.customer?.companyName,
          ]}
        />
      }
      aside={
        card && (
          <>
            <StatusBadge status={card.status} />
            <span className="font-medium text-ink tabular-nums sm:min-w-24 sm:text-right">
              {formatCurrency(card.brokerAmount)}
            </span>
          </>
        )
      }
    />
  );
});
