import { Service } from '@core/services/service';
import type { Run } from '@core/tasks/run';
import { fromPromise } from '@core/tasks/waits';
import { Server } from '../server/server';
import { ServerFetch } from '../server/server-fetch';
import { withTimeLimit } from '../server/time-limit';
import type { DrivingRoute, WireRoute } from './read-directions';
import { routeQuery, type RouteRequest } from './route-query';

export interface DirectionsResponse {
  /** "OK", or Google's code for why there is no route. */
  status: string;
  /** The best route first. Empty unless the status is "OK". */
  routes: DrivingRoute[];
}

const NO_RESPONSE: DirectionsResponse = { status: 'UNKNOWN_ERROR', routes: [] };

/** Asks our server for routes. The browser itself sends no request to Google. */
export class DirectionsServiceProxy extends Service {
  /** Never fails. If the request does, the response has no routes. */
  route(request: RouteRequest): Run<DirectionsResponse> {
    return fromPromise((signal) =>
      withTimeLimit(this, (limited) => this.#ask(request, limited), signal).catch(() => NO_RESPONSE),
    );
  }

  async #ask(request: RouteRequest, signal: AbortSignal): Promise<DirectionsResponse> {
    const server = this.use(Server);
    const url = server.urlFor(`/google/maps/directions?${routeQuery(request)}`);

    // Read the status from the body. The HTTP status says nothing.
    const init: RequestInit = { headers: server.headers, credentials: 'include', signal };
    const response = await this.use(ServerFetch).fetch(url, init);
    const { status, routes } = (await response.json()) as { status?: string; routes: WireRoute[] };
    if (status !== 'OK') return status ? { status, routes: [] } : NO_RESPONSE;

    const { readDirections } = await import('./read-directions');
    return { status, routes: readDirections(routes) };
  }
}
