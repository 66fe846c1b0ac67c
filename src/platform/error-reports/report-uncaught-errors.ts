import { listen } from '../events/listen';
import type { ErrorReports } from './error-reports';

export function reportUncaughtErrors(reports: ErrorReports): void {
  listen(reports, 'error', (event) => reports.error(event.message, event.error));
  listen(reports, 'unhandledrejection', (event) => reports.error('Unhandled rejection', event.reason));
}
