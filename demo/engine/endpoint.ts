import type { Row } from '../database/row';
import type { Context } from './context';

export interface EndpointRequest extends Context {
  readonly params: Readonly<Record<string, string>>;
  /** The parsed JSON body, if there is one. */
  readonly body: unknown;
  /** A JSON:API response with these rows, which honours the request's `include`, `fields` and `meta`. */
  readonly respondWith: (data: Row | readonly Row[] | null, meta?: Record<string, unknown>) => Response;
}

export interface Endpoint {
  readonly kind: 'endpoint';
  readonly method: 'GET' | 'POST' | 'PATCH' | 'DELETE';
  /** May hold parameters: "/v1/users/:id/avatar". */
  readonly path: string;
  readonly respond: (request: EndpointRequest) => Response;
  readonly isPublic: boolean;
}

/** Defines an address that the generic engine lacks, or serves in another way. It needs a token unless it is public. */
export function endpoint(
  method: Endpoint['method'],
  path: string,
  respond: Endpoint['respond'],
  { isPublic = false } = {},
): Endpoint {
  return { kind: 'endpoint', method, path, respond, isPublic };
}
