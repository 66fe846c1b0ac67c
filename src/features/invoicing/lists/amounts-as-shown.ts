import { ServerError } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import { formatCurrency } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';

type Invoice = RecordOf<'invoice'>;

/**
 * For work that holds for the amounts which the user saw: an invoice may be priced anew meanwhile. Call it before the invoices are
 * read again; the returned function then fails if an amount has changed. The screen shows the new one by then.
 */
export function rememberAmounts(shown: readonly Invoice[]): (present: readonly Invoice[]) => void {
  const amounts = new Map(shown.map(({ id, totalAmount }) => [id, totalAmount]));

  return (present) => {
    const changed = present.filter(({ id, totalAmount }) => totalAmount !== amounts.get(id));
    if (changed.length === 0) return;

    const changes = changed.map(
      ({ id, totalAmount }) =>
        `#${id} from ${formatCurrency(amounts.get(id))} to ${formatCurrency(totalAmount)}`,
    );
    const detail = `Amounts have changed meanwhile: ${joinPresent(changes, ', ')}. Look at them, then try again.`;
    throw new ServerError([{ status: '409', detail }]);
  };
}
