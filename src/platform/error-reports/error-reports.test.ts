import { platformApp, settled } from '@testing/platform-app';
import { expect, test } from 'vitest';
import { AccessToken } from '../access-token/access-token';
import { SimulatedShell } from '../shell/simulated/simulated-shell';
import { CrashLog } from './crash-log';
import { NPlusOneReporter } from './n-plus-one-reporter';

test('no report carries a token or a login code, and the rest survives', () => {
  const { app, errorReports } = platformApp();
  app.use(AccessToken).value = 'SECRET-current';
  const circle: Record<string, unknown> = { kept: 'yes' };
  circle.self = circle;
  const failure = Object.assign(new TypeError('Refused SECRET-current'), {
    errors: [{ code: 'not-found' }],
    request: { headers: { Authorization: 'Bearer SECRET-other' } },
  });

  errorReports.configure({ person: { id: '4' } });
  errorReports.error('At #/login/code-sent?redemption-code=918273&isPhoneNumber=true', {
    failure,
    circle,
    body: '{"attributes":{"code":"918273","auth-token":"SECRET-new"}}',
    attributes: { code: 918273, authToken: 'SECRET-new' },
    addresses: ['/v1/a?filter[token]=SECRET', '/v1/a?filter%5Btoken%5D=SECRET', '/f?X-Amz-Signature=SECRET'],
    settings: { apiKey: 'SECRET', 'filter[token]': 'SECRET', text: '{"apiKey":"SECRET"} /a?api_key=SECRET' },
  });

  const [report] = errorReports.reports;
  const sent = JSON.stringify(report, (_key, value: unknown) =>
    value instanceof Error ? [value.message, value.stack, Object.entries(value)] : value,
  );
  expect(sent).not.toMatch(/SECRET|918273/);
  expect(report).toMatchObject({
    message: 'At #/login/code-sent?redemption-code=[hidden]&isPhoneNumber=true',
    person: { id: '4' },
    data: { circle: { kept: 'yes' }, failure: { name: 'TypeError', errors: [{ code: 'not-found' }] } },
  });
  expect(failure.message).toBe('Refused SECRET-current');
});

test('the crash log describes the phone, the user and what happened', async () => {
  const shell = new SimulatedShell();
  const { app, errorReports } = platformApp({ shell });
  const crashLog = app.use(CrashLog);

  crashLog.setUserDetails({ id: '4', emailAddress: 'dee@example.com', mobileNumber: null });
  crashLog.log('info', 'tracking_turned_on', { user: true });
  crashLog.recordException('error', 'get_current_position_error', new Error('Timed out'));
  shell.setConnected(false);
  await settled();

  expect(Object.fromEntries(shell.callsTo('setKey'))).toEqual({
    deviceId: 'simulated-android',
    deviceInfo: JSON.stringify(shell.device),
    appVersion: '{"nativeAppVersion":"412","appVersion":"20c48c5a"}',
    userEmail: 'dee@example.com',
    networkState: 'LIMITED - none',
  });
  expect(shell.callsTo('log')).toEqual([['info: tracking_turned_on - {"user":true}']]);
  expect(shell.callsTo('recordException')).toEqual([
    ['error: get_current_position_error - "Error: Timed out"'],
  ]);
  expect(errorReports.reports).toEqual([]);
});

test('in a browser only an exception is reported', () => {
  const { app, errorReports } = platformApp();

  app.use(CrashLog).log('info', 'ignored');
  app.use(CrashLog).recordException('error', 'get_current_position_error', { at: 1 });

  expect(errorReports.reports).toEqual([
    { level: 'error', message: 'error: get_current_position_error', data: { at: 1 } },
  ]);
});

test('late loads of relationships are reported once, with their counts', () => {
  const { app, errorReports } = platformApp();
  const reporter = app.use(NPlusOneReporter);
  for (const key of ['customer', 'customer', 'broker']) reporter.add('job-site', key);

  reporter.sendReport('now.index');
  reporter.sendReport('now.index');

  expect(errorReports.reports.map(({ message }) => message)).toEqual([
    'n + 1 on now.index (job-site.customer x 2)',
    'n + 1 on now.index (job-site.broker x 1)',
  ]);
});
