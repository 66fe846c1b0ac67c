import type { RecordOf } from '@core/store/record-types';
import { DEFAULT_EXPECTING_MATERIAL_TRANSACTIONS_MESSAGE } from '@records/shifts/tender-job-schedule-shift';

/** A shift that comes to expect tickets always has something to tell its driver about them. */
export function ticketExpectation(shift: RecordOf<'tender-job-schedule-shift'>, isExpecting: boolean) {
  const needsMessage = isExpecting && !shift.expectingMaterialTransactionsMessage?.trim();

  return {
    isExpectingMaterialTransactions: isExpecting,
    ...(needsMessage && {
      expectingMaterialTransactionsMessage: DEFAULT_EXPECTING_MATERIAL_TRANSACTIONS_MESSAGE,
    }),
  };
}
