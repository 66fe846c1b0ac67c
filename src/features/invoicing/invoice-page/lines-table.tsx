import type { RecordOf } from '@core/store/record-types';
import { timeCardLink } from '@features/time-cards/card-lists/time-card-link';
import { formatPrice } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { TextLink } from '@ui/navigation/text-link';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { billedCardsOf, billedLinesOf, sideOf } from './billed-cards';
import { AllLinesCheckbox, useListedLines } from './listed-lines';

export const LinesTable = observer(function LinesTable({ invoice }: { invoice: RecordOf<'invoice'> }) {
  const formatDateTime = useFormatDateTime();
  const listed = useListedLines();
  const side = sideOf(invoice);
  const lines = billedCardsOf(invoice).flatMap((card) => billedLinesOf(card, side));

  return (
    <DataTable
      title="Line Items"
      size="sm"
      isExportable
      actions={<AllLinesCheckbox lines={lines} />}
      rows={listed(lines)}
      columns={[
        {
          header: 'Card',
          value: ({ card }) => Number(card.id),
          cell: ({ card }) => <TextLink {...timeCardLink(card, side)}>#{card.id}</TextLink>,
        },
        {
          header: 'Date',
          value: ({ card }) => card.startAt,
          cell: ({ card }) => formatDateTime(card.startAt, 'l', { timeZone: zoneOf(card), asEntered: true }),
          isWideOnly: true,
        },
        { header: 'Job', value: ({ card }) => card.jobProductionPlan?.jobNumber, isWideOnly: true },
        { header: 'Item', value: ({ line }) => line.label, className: 'min-w-32 whitespace-normal' },
        {
          header: 'Quantity',
          type: 'number',
          value: (row) => row.quantity,
          format: { type: 'default' },
          isWideOnly: true,
        },
        {
          header: 'Rate',
          type: 'number',
          value: (row) => row.rateAmount,
          cell: (row) => formatPrice(row.rateAmount),
          isWideOnly: true,
        },
        {
          header: 'Amount',
          type: 'number',
          value: (row) => row.amount,
          format: { type: 'currency' },
          // Also adds up the lines that are left out, because this is the invoice's total.
          total: () => sumBy(lines, 'amount'),
        },
      ]}
    />
  );
});
