import { ErrorReports, type ErrorReport } from './error-reports';

/** Keeps all reports and events, so that a test can read them. */
export class StandInErrorReports extends ErrorReports {
  readonly reports: ErrorReport[] = [];
  readonly events: Record<string, unknown>[] = [];

  protected send(report: ErrorReport): void {
    this.reports.push(report);
  }

  protected remember(event: Record<string, unknown>): void {
    this.events.push(event);
  }
}
