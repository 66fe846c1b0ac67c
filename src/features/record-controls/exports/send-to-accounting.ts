import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { trySave } from '@data/persistence/try-save';
import { FlashMessages } from '@platform/flash/flash-messages';

const LONG_ENOUGH_TO_READ = { timeout: 10_000 };

/** Saves a new export to an accounting system, and tells what that made of each entry. Returns whether all went well. */
export function* sendToAccounting(
  sending: RecordOf<'organization-project-actuals-export' | 'batch-file-export'>,
): Flow<boolean> {
  const flash = sending.use(FlashMessages);
  if (!(yield* trySave(sending))) return false;

  for (const entry of sending.exportErrors)
    flash.error(`Export error: ${entry.slice(1, 3).join(' ')}`, LONG_ENOUGH_TO_READ);
  if (sending.exportErrors.length > 0) return false;

  for (const entry of sending.exportResults)
    flash.success(`Export successful: ${entry.slice(0, 2).join(' ')}`, LONG_ENOUGH_TO_READ);
  return true;
}
