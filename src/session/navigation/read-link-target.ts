import type { ShortLinkSettings } from '@platform/configuration/configuration';

export type LinkReading =
  | { kind: 'outside' }
  | { kind: 'inside'; path: string }
  /** Into a client of another deployment, whose ids mean nothing here. Production has no name. */
  | { kind: 'mismatch'; linkEnvironment?: string; serverEnvironment?: string }
  /** Into a client, while our server is none of the known deployments. */
  | { kind: 'unknown-server' };

/** Returns the page to which a short link leads. `host` is the server with which this client works. */
export function readLinkTarget(
  target: string,
  host: string,
  { clientHost, domain }: ShortLinkSettings,
): LinkReading {
  const link = new RegExp(`^https://(?:(staging|beta)-)?${literal(clientHost)}/#(/.*)$`).exec(target);
  if (!link) return { kind: 'outside' };

  const server = new RegExp(`^https://server(?:-(staging|beta|clone))?\\.${literal(domain)}(?:[:/]|$)`).exec(
    host,
  );
  if (!server) return { kind: 'unknown-server' };

  const [, linkEnvironment, path = '/'] = link;
  const [, serverEnvironment] = server;
  return linkEnvironment === serverEnvironment
    ? { kind: 'inside', path }
    : { kind: 'mismatch', linkEnvironment, serverEnvironment };
}

function literal(hostName: string): string {
  return hostName.replaceAll('.', '\\.');
}
