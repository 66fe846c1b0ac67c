import { isResponseLost } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { Tries } from '@data/persistence/tries';
import { FlashMessages } from '@platform/flash/flash-messages';

const LONG_ENOUGH_TO_READ = { timeout: 10_000 };

/** Saves a new export to an accounting system, and shows the system's result for each entry. Returns true if all went well. */
export function* sendToAccounting(
  sending: RecordOf<'organization-project-actuals-export' | 'batch-file-export'>,
): Flow<boolean> {
  const flash = sending.use(FlashMessages);
  try {
    // In a `Tries`, a save without a response fails. Otherwise, it would search for the export, which may have no result yet.
    yield* new Tries().run(() => saveValues(sending));
  } catch (failure) {
    if (!isResponseLost(failure)) throw failure;

    // Only the accounting system can tell whether the export has arrived.
    flash.warning('It is not known whether accounting has got this. Look there before you send it again.', {
      sticky: true,
    });
    return false;
  }

  for (const entry of sending.exportErrors)
    flash.error(`Export error: ${entry.slice(1, 3).join(' ')}`, LONG_ENOUGH_TO_READ);
  if (sending.exportErrors.length > 0) return false;

  for (const entry of sending.exportResults)
    flash.success(`Export successful: ${entry.slice(0, 2).join(' ')}`, LONG_ENOUGH_TO_READ);
  return true;
}
