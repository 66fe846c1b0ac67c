import { expect, onTestFinished, test, vi } from 'vitest';
import { hostPage } from './host-page';

function settingsOf(environment: Record<string, string>) {
  for (const [name, value] of Object.entries(environment)) vi.stubEnv(name, value);
  onTestFinished(() => void vi.unstubAllEnvs());

  const { transformIndexHtml } = hostPage();
  const write = (transformIndexHtml as { handler: (html: string, context: object) => string }).handler;
  const page = write('<meta charset="utf-8" />', {});
  return JSON.parse(decodeURIComponent(/environment" content="([^"]*)"/.exec(page)?.[1] ?? ''));
}

test.each([{ API_HOST: 'https://api.test' }, { CLIENT_CONFIG: '{"host":"https://api.test"}' }])(
  'a build for a real server has no settings of the demo company: %j',
  (environment) => {
    const settings = settingsOf({ API_HOST: '', CLIENT_CONFIG: '', ...environment });

    expect(settings.host).toBe('https://api.test');
    expect(settings).not.toHaveProperty('vehicleMatchers');
    expect(settings).not.toHaveProperty('firmSuppliers');
  },
);

test('a server without its scheme, which would be taken for a path, is refused', () => {
  expect(() => settingsOf({ API_HOST: 'api.test', CLIENT_CONFIG: '' })).toThrow('"https://api.test"');
});

test('settings that cannot be read are named', () => {
  expect(() => settingsOf({ API_HOST: '', CLIENT_CONFIG: '{host}' })).toThrow('CLIENT_CONFIG');
});
