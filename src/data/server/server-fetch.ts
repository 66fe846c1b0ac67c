import { Service } from '@core/services/service';
import { Page } from '@platform/page/page';
import { Native } from '@platform/shell/native';

/** Sends requests to the server. Tests provide a version that calls the demo server in the same process. */
export class ServerFetch extends Service {
  fetch(url: string, init: RequestInit): Promise<Response> {
    const { shell } = this.use(Native);
    return shell && this.use(Page).isHidden ? shell.fetch(url, init) : this.fetchFromPage(url, init);
  }

  protected fetchFromPage(url: string, init: RequestInit): Promise<Response> {
    return fetch(url, init);
  }
}
