import type { ShortLinkSettings } from '@platform/configuration/configuration';

export type LinkReading =
  | { kind: 'outside' }
  | { kind: 'inside'; path: string }
  /** Leads into another deployment of the client, whose ids do not exist here. For production, the name is undefined. */
  | { kind: 'mismatch'; linkEnvironment?: string; serverEnvironment?: string }
  /** Leads into a client, but our server belongs to no known deployment. */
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
