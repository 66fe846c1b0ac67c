import { flashTexts } from '@testing/flash-texts';
import { platformApp } from '@testing/platform-app';
import { describe, expect, test } from 'vitest';
import { FlashMessages } from '../flash/flash-messages';
import { SimulatedShell } from '../shell/simulated/simulated-shell';

test.each([
  ['https://example.com/a', true],
  ['tel:+13125550100', true],
  ['javascript:alert(1)//https://', false],
  [' javascript:alert(1)', false],
  ['data:text/html,x', false],
])('opening %s: %s', (address, isOpened) => {
  const { page } = platformApp();

  expect(page.openOutside(address)).toBe(isOpened);
  expect(page.opened).toHaveLength(isOpened ? 1 : 0);
});

describe('inside the phone shell', () => {
  const table = new Blob(['a,b']);

  test('links, printing and the shared address go by way of the phone', () => {
    const shell = new SimulatedShell();
    const { page } = platformApp({ shell, configuration: { webClientUrl: 'https://app.example.com/' } });
    page.address = 'capacitor://localhost/#/now?tab=2';

    page.openOutside('https://example.com');
    page.print(' Plan #4: I-90 ');

    expect(shell.callsTo('openUrl')).toEqual([['https://example.com']]);
    expect(shell.callsTo('print')).toEqual([['Plan _4_ I-90']]);
    expect(page.shareableAddress).toBe('https://app.example.com/#/now?tab=2');
  });

  test.each([
    ['ios', 'File saved to Documents.', 'file:///documents/..-my%20table.csv'],
    ['android', 'File saved to Downloads.', 'file:///downloads/..-my table.csv'],
  ] as const)('a download on %s is saved and can be opened', async (platform, message, uri) => {
    const shell = new SimulatedShell(platform);
    const { app, page } = platformApp({ shell });

    await page.download(table, '../my table.csv');
    const [notice] = app.use(FlashMessages).queue;
    await notice?.options.action?.();

    expect(notice?.options).toMatchObject({ message, btnText: 'Click to Open', timeout: 10_000 });
    expect(shell.callsTo('open')).toEqual([[uri]]);
  });

  test.each([
    ['write', 'Problem saving file - NO-SPACE'],
    ['copyToDownloads', 'error saving to downloads: '],
  ])('a download that fails at %s is not called saved', async (step, report) => {
    const shell = new SimulatedShell('android');
    shell.failures[step] = { code: 'NO-SPACE' };
    const { app, page, errorReports } = platformApp({ shell });

    await page.download(table, 'table.csv');

    expect(flashTexts(app)).toEqual(['Problem saving file']);
    expect(errorReports.reports.map(({ message }) => message)).toEqual([report]);
  });
});
