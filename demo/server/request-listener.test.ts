import { once } from 'node:events';
import { mkdtempSync, mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { get } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { listen } from './listen';

test('files are compressed, and only those whose names change with their content are kept', async () => {
  const clientFolder = mkdtempSync(join(tmpdir(), 'client-'));
  mkdirSync(join(clientFolder, 'assets'));
  for (const file of ['index.html', 'VERSION.txt', 'assets/index-1a2b.js'])
    writeFileSync(join(clientFolder, file), 'plan '.repeat(1000));

  const { url, close } = await listen({ clientFolder });
  onTestFinished(() => {
    close();
    rmSync(clientFolder, { recursive: true });
  });

  // The window's own `fetch` cannot reach another origin.
  const headersOf = async (path: string) => {
    const request = get(`${url}/${path}`, { headers: { 'accept-encoding': 'gzip' } });
    const [{ headers }] = await once(request, 'response');
    return [headers['content-encoding'], headers['cache-control']];
  };

  expect(await headersOf('')).toEqual(['gzip', 'no-cache']);
  expect(await headersOf('VERSION.txt')).toEqual(['gzip', 'no-cache']);
  expect(await headersOf('assets/index-1a2b.js')).toEqual(['gzip', 'public, max-age=31536000, immutable']);
});
