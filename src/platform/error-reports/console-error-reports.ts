import { ErrorReports, type ErrorReport } from './error-reports';

/** Writes errors and warnings to the browser's console, if no reporting service is configured. */
export class ConsoleErrorReports extends ErrorReports {
  protected send({ level, message, data }: ErrorReport): void {
    const line = data === undefined ? [message] : [message, data];

    if (level === 'error') console.error(...line);
    if (level === 'warning') console.warn(...line);
  }

  protected remember(): void {}
}
