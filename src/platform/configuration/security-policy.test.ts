import { platformApp } from '@testing/platform-app';
import { expect, test } from 'vitest';
import { Configuration, type ConfigurationJson } from './configuration';
import { ownOrigins } from './own-origins';
import { securityPolicyFor } from './security-policy';

function sourcesOf(directive: string, configuration: ConfigurationJson = {}): string[] {
  const policy = securityPolicyFor(platformApp({ configuration }).app.use(Configuration));
  const [, ...sources] = policy
    .split('; ')
    .flatMap((part) => (part.startsWith(`${directive} `) ? part.split(' ') : []));
  return sources;
}

test('the page reaches its server, and the configured services alone', () => {
  const own = ["'self'", 'data:', 'blob:', 'https://server.test'];
  const services: ConfigurationJson = {
    rollbarAccessToken: 'key',
    shortLinks: { storeUrl: 'https://links.test/store', clientHost: 'app.test', domain: 'test' },
    fileHosts: ['https://files.test/bucket'],
  };

  expect(sourcesOf('connect-src')).toEqual(own);
  expect(sourcesOf('connect-src', services)).toEqual([
    ...own,
    'https://api.rollbar.com',
    'https://files.test',
    'https://links.test',
  ]);
  expect(sourcesOf('script-src')).toEqual(["'self'"]);
  expect(sourcesOf('worker-src')).toEqual(["'self'", 'blob:']);
  expect(sourcesOf('script-src', { maps: { googleKey: 'key' } })).toContain('https://*.googleapis.com');
});

test('pictures come from anywhere only while nobody has said where the files lie', () => {
  const maps = { tileUrl: 'https://{s}.tiles.test/{z}/{x}/{y}.png' };

  expect(sourcesOf('img-src', { maps })).toEqual(expect.arrayContaining(['https:', 'https://*.tiles.test']));
  expect(sourcesOf('img-src', { fileHosts: ['https://files.test/bucket'] })).not.toContain('https:');
  expect(sourcesOf('media-src', { fileHosts: ['https://files.test/bucket'] })).toContain(
    'https://files.test',
  );
});

test('a store under a path does not make its whole host ours', () => {
  const fileHosts = ['https://files.test/', 'https://storage.test/our-files'];
  const origins = ownOrigins(platformApp({ configuration: { fileHosts } }).app);

  expect(origins).toContain('https://files.test');
  expect(origins).not.toContain('https://storage.test');
});
