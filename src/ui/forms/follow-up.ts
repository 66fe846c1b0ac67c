import { errorObjectsOf, ServerError } from '@core/errors/server-error';
import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { FlashMessages } from '@platform/flash/flash-messages';
import { finish, type Step } from './step';

/**
 * Waits for what follows a successful save, such as a reload. Its failure is only a warning: passed on, it would
 * read as a failed save, and the user would save a twin.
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
