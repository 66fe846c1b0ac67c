import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { FileAttachmentItem } from '@features/record-controls/attachments/file-attachment-item';
import type { FinancialPerspective } from '@features/time-cards/card-financials/quantity-lines';
import { timeCardLink } from '@features/time-cards/card-lists/time-card-link';
import { uniq } from '@lib/lists/uniq';
import { formatCurrency, formatNumber, formatPrice } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { CardSection } from '@ui/cards/card-section';
import { sectionKey } from '@ui/cards/open-sections';
import { Checkbox } from '@ui/inputs/checkbox';
import { List } from '@ui/lists/list';
import { TextLink } from '@ui/navigation/text-link';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { billedCardsOf, billedLinesOf, sideOf } from './billed-cards';
import { AllLinesCheckbox, useListedLines } from './listed-lines';
import { InvoiceBodyRoute } from './screens/invoice-body.route';

/** Each billed time card in a section of its own. On paper all are open. */
export const CardDetails = observer(function CardDetails({
  invoice,
  areAllOpen,
}: {
  invoice: RecordOf<'invoice'>;
  areAllOpen: boolean;
}) {
  const { screen } = useRoute(InvoiceBodyRoute);
  const formatDateTime = useFormatDateTime();
  const inOrder = billedCardsOf(invoice);
  const cards = screen.isLastCardFirst ? inOrder.toReversed() : inOrder;
  const side = sideOf(invoice);
  if (cards.length === 0) return null;

  return (
    <Card
      title="Time Cards"
      actions={
        <>
          {!areAllOpen && cards.length > 1 && (
            <Checkbox
              className="print:hidden"
              label="Last card first"
              value={screen.isLastCardFirst}
              onChange={(isOn) => (screen.isLastCardFirst = isOn)}
            />
          )}
          <AllLinesCheckbox lines={cards.flatMap((card) => billedLinesOf(card, side))} />
        </>
      }
      openSections={areAllOpen ? cards.map(({ id }) => sectionKey(`card${id}`)).join(',') : undefined}
    >
      {cards.map((card) => (
        <CardSection
          key={card.id}
          title={joinPresent(
            [
              `Time card #${card.id}`,
              formatDateTime(card.startAt, 'l', { timeZone: zoneOf(card), asEntered: true }),
              side === 'trucker'
                ? card.driver?.name
                : card.tractor?.number && `Tractor ${card.tractor.number}`,
            ],
            ' · ',
          )}
          sectionName={`card${card.id}`}
          summary={formatCurrency(side === 'trucker' ? card.costAmount : card.customerAmount)}
        >
          <CardFacts card={card} side={side} />
        </CardSection>
      ))}
    </Card>
  );
});

const CardFacts = observer(function CardFacts({
  card,
  side,
}: {
  card: RecordOf<'time-card'>;
  side: FinancialPerspective;
}) {
  const { format: formatDateTime, formatEnd } = useService(DateTimeFormatter);
  const { jobProductionPlan: plan, tractor, trailer } = card;
  const timeZone = zoneOf(card);
  const listed = useListedLines();

  return (
    <>
      <CardRow label="Worked">
        <TextLink {...timeCardLink(card, side)}>
          {formatDateTime(card.startAt, 'lll', { timeZone, hideTimeZone: true })} to{' '}
          {formatEnd(card.startAt, card.endAtDate, { timeZone })}
        </TextLink>
      </CardRow>
      <CardRow label="Ticket">{card.ticketNumber}</CardRow>
      <CardRow label="Job">
        {/* Many projects have the name of their job, so equal texts are shown once. */}
        <Facts of={uniq([plan?.jobNumber, plan?.jobName, plan?.project?.name, card.customer?.companyName])} />
      </CardRow>
      <CardRow label="Truck">
        <Facts
          of={[
            side === 'trucker' && card.driver?.name,
            tractor?.number && `Tractor ${tractor.number}`,
            trailer?.number && `Trailer ${trailer.number}`,
            trailer?.trailerClassification?.name,
          ]}
        />
      </CardRow>
      {listed(billedLinesOf(card, side)).map(({ id, line, quantity, rateAmount, amount }) => (
        <CardRow key={id} label={line.label}>
          {formatNumber(quantity ?? 0, { type: 'default' })} × {formatPrice(rateAmount ?? 0)} ={' '}
          {formatCurrency(amount ?? 0)}
        </CardRow>
      ))}
      {card.fileAttachments.length > 0 && (
        <List aria-label="Attachments" size="sm">
          {card.fileAttachments.map((attachment) => (
            <FileAttachmentItem key={attachment.id} attachment={attachment} isReadOnly />
          ))}
        </List>
      )}
    </>
  );
});
