import { errorObjectsOf, ServerError } from '@core/errors/server-error';
import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { FlashMessages } from '@platform/flash/flash-messages';
import { finish, type Step } from './step';

/**
 * Runs work that follows a successful save, such as a reload. If it fails, the user gets only a warning. Otherwise, they would
 * think that the save has failed, save again, and create a second record.
 */
export function* followUp({ app }: Pick<Owner, 'app'>, work: () => Step): Flow {
  try {
    yield* finish(work());
  } catch (failure) {
    const reason = errorObjectsOf(failure)[0]?.detail ?? '';

    app.use(FlashMessages).warning(reason, { label: 'Saved, but this page may be out of date' });
    if (!(failure instanceof ServerError)) app.use(ErrorReports).error('Error after a save', failure);
  }
}
