import type Rollbar from 'rollbar';
import { Configuration } from '../configuration/configuration';
import { ErrorReports, type ErrorReport } from './error-reports';

const EVENTS_KEPT = 50;

/** Sends reports to Rollbar. Its library is loaded with the first report. */
export class RollbarErrorReports extends ErrorReports {
  #notifier?: Promise<Rollbar>;
  #events: Record<string, unknown>[] = [];

  protected send(report: ErrorReport): void {
    this.#deliver(report).catch(() => {
      // The library has not loaded. Try again with the next report.
      this.#notifier = undefined;
      console.error(report.message, report.data);
    });
  }

  protected remember(event: Record<string, unknown>): void {
    this.#events = [...this.#events, event].slice(-EVENTS_KEPT);
  }

  async #deliver({ level, message, data, context, person }: ErrorReport): Promise<void> {
    const notifier = await (this.#notifier ??= this.#load());

    for (const event of this.#events.splice(0)) notifier.captureEvent(event, 'info');
    // Send the user with each report. Rollbar's own setting would stay after a logout.
    notifier[level](message, ...(data instanceof Error ? [data] : []), { data, context, person });
  }

  async #load(): Promise<Rollbar> {
    const { default: Notifier } = await import('rollbar');
    const { rollbarAccessToken, environment, APP } = this.use(Configuration);

    return new Notifier({
      accessToken: rollbarAccessToken,
      payload: { environment, client: { javascript: { code_version: APP.version } } },
      // Rollbar would also record what users type, and the address of every request.
      autoInstrument: false,
      transform: (payload) => {
        const { person } = (payload.custom ?? {}) as Pick<ErrorReport, 'person'>;
        // Rollbar adds the page's address, which can contain a login code.
        Object.assign(payload, { person, request: this.withoutSecrets(payload.request) });
      },
    });
  }
}
