import type { ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { singularOf } from '@core/store/names';
import { Listeners } from '@platform/events/listeners';
import { Page } from '@platform/page/page';

const TOLERATED_REFUSALS = 20;

export interface RequestData {
  readonly url: string;
  readonly method: string;
  readonly requestData: unknown;
  /** The type that the address names: "/v1/job-sites/12?include=customer" gives `job-site`. */
  readonly modelName: string;
}

export function describeRequest(url: string, method: string, requestData?: unknown): RequestData {
  const [, wireType = ''] = /v1\/([^/?]*)/.exec(url) ?? [];
  return { url, method, requestData, modelName: singularOf(wireType) };
}

/**
 * Lists the requests that wait to be sent. Reloads the page after many refusals in a row, because they mean that the client has a
 * wrong idea of its session.
 */
export class RequestTracker extends Service {
  @tracked accessor requests: readonly RequestData[] = [];

  /** Called with each response that refuses the access token. */
  readonly tokenRefusals = new Listeners();

  /** Called with each request that has timed out, or that the server was too busy or too broken to answer. */
  readonly outages = new Listeners<[ServerError]>();

  @tracked accessor forbiddenCount = 0;

  get hasQueuedRequests(): boolean {
    return this.requests.length > 0;
  }

  add(request: RequestData): void {
    this.requests = [...this.requests, request];
  }

  remove(request: RequestData): void {
    this.requests = this.requests.filter((other) => other !== request);
  }

  triggerResponseCounter(status: number): void {
    if (status === 401) this.tokenRefusals.emit();

    this.forbiddenCount = status === 403 ? this.forbiddenCount + 1 : 0;

    if (this.forbiddenCount > TOLERATED_REFUSALS) this.use(Page).reload();
  }
}
