import { Service } from '@core/services/service';

/** How requests reach the server. Tests provide one that calls the demo server in the same process. */
export class ServerFetch extends Service {
  fetch(url: string, init: RequestInit): Promise<Response> {
    return fetch(url, init);
  }
}
