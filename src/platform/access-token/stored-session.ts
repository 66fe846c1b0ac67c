import { parseJsonObject, valueAt } from '../storage/json';

export const SESSION_KEY = 'ovan-session';

export function storedSessionFor(token: string): string {
  return JSON.stringify({ authenticated: { access_token: token, token_type: 'bearer' } });
}

export function tokenIn(storedSession: string | null): string | null {
  const token = valueAt(parseJsonObject(storedSession), ['authenticated', 'access_token']);
  return typeof token === 'string' && token.trim() ? token : null;
}
