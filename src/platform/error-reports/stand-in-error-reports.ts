import { ErrorReports, type Report } from './error-reports';

/** Keeps every report and event for a test to read. */
export class StandInErrorReports extends ErrorReports {
  readonly reports: Report[] = [];
  readonly events: Record<string, unknown>[] = [];

  protected send(report: Report): void {
    this.reports.push(report);
  }

  protected remember(event: Record<string, unknown>): void {
    this.events.push(event);
  }
}
