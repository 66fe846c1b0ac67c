// Several clients of one server, on one clock that only `pass` moves.
import type { App } from '@core/services/app';
import { PollGate } from '@data/polling/poll-gate';
import { ServerFetch } from '@data/server/server-fetch';
import type { Company } from '@demo/engine/company';
import type { DemoServer } from '@demo/server/demo-server';
import { act, cleanup } from '@testing-library/react';
import { settled } from '@testing/platform-app';
import { type AppOptions, startApp } from '@testing/start-app';
import { vi } from 'vitest';
import { readScreen } from './read-screen';

export type Client = Awaited<ReturnType<typeof openClient>>;

const SECOND = 1000;
const MOST_ROUNDS = 10;

interface Options extends Pick<AppOptions, 'as'> {
  address: string;
  company: Company;
  /** That of a client which is open already. */
  server?: DemoServer;
  prepare?: (demo: DemoServer) => void;
  provide?: (app: App) => void;
}

/** A client whose user is never idle, once its screen has come to rest. */
export async function openClient({ as, address, company, server, prepare, provide }: Options) {
  const before = new Set(document.body.children);
  const { app, visit, ...started } = await startApp({
    as,
    at: address,
    company,
    now: new Date(),
    isStrict: false,
    prepare,
    provide(app) {
      app.provide(PollGate, () => new PollGate(app));
      if (server)
        app.provide(ServerFetch, () => Object.assign(new ServerFetch(app), { fetch: server.fetch }));
      provide?.(app);
    },
  });
  const demo = server ?? started.demo;
  // Announcers and popovers add themselves to the page after the client.
  const container = [...document.body.children].find((element) => !before.has(element)) ?? document.body;
  await rest(demo);

  return {
    demo,
    container,
    read() {
      const lines = readScreen(container.querySelector('main') ?? container);
      // Two empty screens would always agree.
      if (lines.length === 0) throw new Error(`Nothing shows at ${address}`);
      return lines;
    },

    async go(next: string) {
      await visit(next);
      await rest(demo);
    },

    async act(work: () => void) {
      act(work);
      await rest(demo);
    },

    close: () => app.destroy(),
  };
}

export function closeAll(clients: readonly Client[]): void {
  cleanup();
  for (const client of clients) client.close();
}

/** Lets time go by, in steps in which each poll makes at most one pass. */
export async function pass(minutes: number, demo: DemoServer): Promise<void> {
  for (let step = 0; step < minutes * 2; step++) {
    await act(() => vi.advanceTimersByTimeAsync(30 * SECOND));
    await act(() => networkIdle(demo));
  }
  await rest(demo);
}

/** Waits for the responses, and for what follows them after a pause of up to a second. */
async function rest(demo: DemoServer): Promise<void> {
  for (let round = 0; round < MOST_ROUNDS; round++) {
    const latest = demo.requests.at(-1);

    await act(async () => {
      await networkIdle(demo);
      await vi.dynamicImportSettled();
      await networkIdle(demo);
    });
    await act(() => vi.advanceTimersByTimeAsync(SECOND));
    if (demo.requests.at(-1) === latest) return;
  }
}

async function networkIdle(demo: DemoServer): Promise<void> {
  do await settled();
  while (demo.openRequestCount > 0);
  await settled();
}
