import type { RecordOf } from '@core/store/record-types';
import { DEFAULT_EXPECTING_MATERIAL_TRANSACTIONS_MESSAGE } from '@records/shifts/tender-job-schedule-shift';

/**
 * Returns the values to save when a shift starts or stops expecting tickets. If it has no message to the driver, it gets the
 * usual one.
 */
export function ticketExpectation(shift: RecordOf<'tender-job-schedule-shift'>, isExpecting: boolean) {
  const needsMessage = isExpecting && !shift.expectingMaterialTransactionsMessage?.trim();

  return {
    isExpectingMaterialTransactions: isExpecting,
    ...(needsMessage && {
      expectingMaterialTransactionsMessage: DEFAULT_EXPECTING_MATERIAL_TRANSACTIONS_MESSAGE,
    }),
  };
}
