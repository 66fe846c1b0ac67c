import { ErrorReports, type ErrorReport } from './error-reports';

/** Where no reporting service is configured, errors and warnings go to the browser's console. */
export class ConsoleErrorReports extends ErrorReports {
  protected send({ level, message, data }: ErrorReport): void {
    const line = data === undefined ? [message] : [message, data];

    if (level === 'error') console.error(...line);
    if (level === 'warning') console.warn(...line);
  }

  protected remember(): void {}
}
