import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { FlashMessages } from '@platform/flash/flash-messages';

const LONG_ENOUGH_TO_READ = { timeout: 10_000 };

/** Hands a formatted export to the organization's accounting system, and tells what that made of each entry. */
export function* sendProjectActuals(projectActualsExport: RecordOf<'project-actuals-export'>): Flow {
  const flash = projectActualsExport.use(FlashMessages);
  const sending = projectActualsExport
    .use(Store)
    .create('organization-project-actuals-export', { projectActualsExport });
  if (!(yield* trySave(sending))) return;

  for (const entry of sending.exportErrors)
    flash.error(`Export error: ${entry.slice(1, 3).join(' ')}`, LONG_ENOUGH_TO_READ);
  if (sending.exportErrors.length > 0) return;

  for (const entry of sending.exportResults)
    flash.success(`Export successful: ${entry.slice(0, 2).join(' ')}`, LONG_ENOUGH_TO_READ);
  projectActualsExport.isorganizationProjectActualsExportSuccessful = true;
}
