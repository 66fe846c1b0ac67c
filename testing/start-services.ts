import { ALL_RECORD_TYPES } from '@app/record-types/all-record-types';
import type { App } from '@core/services/app';
import { CallbackRun } from '@core/tasks/callback-run';
import type { Run } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { ServerFetch } from '@data/server/server-fetch';
import { Store } from '@data/store/store';
import { type DemoUser, emailAddressOf } from '@demo/demo-users';
import type { Company } from '@demo/engine/company';
import { DemoServer } from '@demo/server/demo-server';
import { AccessToken } from '@platform/access-token/access-token';
import { Clock } from '@platform/clock/clock';
import type { Flash, FlashOptions } from '@platform/flash/flash';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Page } from '@platform/page/page';
import type { StandInOptions } from '@platform/provide-stand-ins';
import { Native } from '@platform/shell/native';
import { when } from 'mobx';
import { vi } from 'vitest';
import { platformApp, settled } from './platform-app';
import { seededCompany } from './seeded-company';
import { TEST_TIME } from './test-time';

export interface ServicesOptions extends StandInOptions {
  /** The signed-in user. By default the administrator; null for nobody. */
  as?: DemoUser | `${string}@${string}` | null;
  /** The time at which the clock starts. The company is seeded around it. */
  now?: Date;
  /** Changes this test's data, or sets faults, before anything is asked. */
  prepare?: (demo: DemoServer) => void;
  /** Replaces services before their first use. */
  provide?: (app: App) => void;
  /** In place of the demo company. */
  company?: Company;
  /** Also lets the frame offer a tour and count for the bell, which otherwise it never does. */
  hasLateRequests?: boolean;
}

/** An application with the store, every record type and the services, but no screens, against its own demo server. */
export async function startServices(options: ServicesOptions = {}) {
  const { as: user = 'admin', now = TEST_TIME, company = seededCompany(now) } = options;
  const { app, ...standIns } = platformApp(options);

  const clock = new RunningClock(app, now, options.hasLateRequests);
  const demo = new DemoServer(company, { now: () => clock.now() });
  options.prepare?.(demo);

  const connection = new DemoConnection(app, demo);
  app
    .provide(Clock, () => clock)
    .provide(ServerFetch, () => connection)
    .provide(FlashMessages, () => new LastingMessages(app));
  standIns.internet.respond = (address, init) => connection.reach(address, init ?? {});
  if (options.shell) options.shell.respond = (address, init) => connection.reach(address, init);
  options.provide?.(app);

  const store = app.use(Store);
  store.catalog.register(ALL_RECORD_TYPES);
  if (user) await app.use(AccessToken).persist(demo.accessTokenFor(emailAddressOf(user)));

  return { app, store, demo, clock, ...standIns, networkIdle: () => connection.idle() };
}

class RunningClock extends Clock {
  #offset: number;

  constructor(
    app: App,
    start: Date,
    private readonly hasLateRequests = false,
  ) {
    super(app);
    this.#offset = start.getTime() - Date.now();
  }

  override now(): Date {
    return new Date(Date.now() + this.#offset);
  }

  /** Without `hasLateRequests`, these requests never run. On a slow machine they would arrive in the middle of a test. */
  override afterPage(): Run<void> {
    return this.hasLateRequests ? sleep(0) : new CallbackRun(() => {});
  }

  /** Jumps ahead, for client and server alike. No timer fires for it. */
  advance(milliseconds: number): void {
    this.#offset += milliseconds;
  }
}

/** Notices stay for half a minute. On a slow machine they could otherwise be gone when the next screen's code has loaded. */
class LastingMessages extends FlashMessages {
  override add<Data>(options: FlashOptions<Data>): Flash {
    return super.add({ timeout: 30_000, ...options });
  }
}

class DemoConnection extends ServerFetch {
  readonly #requests: Promise<Response>[] = [];

  constructor(
    app: App,
    private readonly demo: DemoServer,
  ) {
    super(app);
  }

  /** A phone holds back the page's own requests while another app is in front. */
  protected override async fetchFromPage(url: string, init: RequestInit): Promise<Response> {
    if (this.use(Native).isNativeApp) await when(() => !this.use(Page).isHidden);
    return this.reach(url, init);
  }

  reach(url: string, init: RequestInit): Promise<Response> {
    const request = this.demo.fetch(url, init);
    this.#requests.push(request);
    return request;
  }

  /** Resolves when every request has its response, and every screen its code, also those that the responses led to. */
  async idle(): Promise<void> {
    do {
      await Promise.allSettled(this.#requests.splice(0));
      await vi.dynamicImportSettled();
      await settled();
    } while (this.#requests.length > 0);
  }
}
