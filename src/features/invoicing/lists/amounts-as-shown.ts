import { refusal } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import type { Shown } from '@data/persistence/recheck';
import { formatCurrency } from '@lib/numbers/format-number';

type Invoice = RecordOf<'invoice'>;

/** Fails if an invoice was priced again since its amount was shown. The screen then shows the new amount. */
export function expectAmounts(shown: Shown<Invoice['totalAmount']>, present: readonly Invoice[]): void {
  const changes = present.flatMap(({ id, totalAmount }) =>
    totalAmount === shown.get(id)
      ? []
      : `#${id} from ${formatCurrency(shown.get(id))} to ${formatCurrency(totalAmount)}`,
  );
  if (changes.length === 0) return;

  throw refusal(`Amounts have changed meanwhile: ${changes.join(', ')}. Look at them, then try again.`);
}
