import { resourcePath, type ServerRequest } from '@data/server/server';

// The real server may expect other requests than these: see docs/server/requests.md.

export function findUserOfToken(): ServerRequest {
  return {
    path: resourcePath('users', 'me'),
    query: { include: 'user-languages.language', meta: { user: 'is_driver,is_laborer' } },
  };
}

export function askWhoseToken(token: string): ServerRequest {
  return { path: resourcePath('users', 'me'), query: { fields: { users: 'id' } }, token };
}

export function startMasquerade(userId: string): ServerRequest {
  return { method: 'POST', path: resourcePath('users', userId, 'masquerade') };
}

export function endMasquerade(): ServerRequest {
  return { method: 'DELETE', path: resourcePath('users', 'me', 'masquerade') };
}
