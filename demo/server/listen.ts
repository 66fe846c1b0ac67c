import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { requestListener, type Site } from './request-listener';

export interface Listening {
  url: string;
  close: () => void;
}

/** Serves on loopback only; port 0 is any free port. */
export async function listen(site: Site, port = 0): Promise<Listening> {
  const server = createServer(requestListener(site)).listen(port, '127.0.0.1');
  await once(server, 'listening');

  return {
    url: `http://localhost:${(server.address() as AddressInfo).port}`,
    close: () => server.close().closeAllConnections(),
  };
}
