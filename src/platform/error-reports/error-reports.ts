import { Service } from '@core/services/service';
import { AccessToken } from '../access-token/access-token';
import { scrub } from './scrub';

export type ReportLevel = 'error' | 'warning' | 'info';

export interface ReportScope {
  context?: Record<string, unknown>;
  person?: { id: string; username?: string | null; email?: string | null };
}

export interface ErrorReport extends ReportScope {
  level: ReportLevel;
  message: string;
  data: unknown;
}

/**
 * Reports unexpected errors to the developers. The user sees nothing. A report never contains an access token or a login code.
 */
export abstract class ErrorReports extends Service {
  #scope: ReportScope = {};

  protected abstract send(report: ErrorReport): void;
  protected abstract remember(event: Record<string, unknown>): void;

  /** Sets the user and the context for all later reports. */
  configure(scope: ReportScope): void {
    this.#scope = scope;
  }

  error(message: string, data?: unknown): void {
    this.#report('error', message, data);
  }

  warning(message: string, data?: unknown): void {
    this.#report('warning', message, data);
  }

  info(message: string, data?: unknown): void {
    this.#report('info', message, data);
  }

  /** Remembers what the user did. The next report contains it. */
  captureEvent(event: Record<string, unknown>): void {
    this.remember(this.withoutSecrets(event));
  }

  withoutSecrets<Value>(value: Value): Value {
    return scrub(value, this.use(AccessToken).value);
  }

  #report(level: ReportLevel, message: string, data: unknown): void {
    this.send(this.withoutSecrets({ level, message, data, ...this.#scope }));
  }
}
