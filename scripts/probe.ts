// API_TOKEN=… npm run probe -- https://api.example.com [--only invoices,job-sites]
// Compares a real server with what the client expects of it.
import { parseArgs } from 'node:util';
import { probe } from './probe/probe';
import { ServerReader } from './probe/server-reader';

const USAGE = `Usage: API_TOKEN=… npm run probe -- https://api.example.com [--only invoices,job-sites]

Compares a server with what the client expects, and prints what differs. It only reads, and takes some minutes.

To get a token, sign in to any client of this server. In the browser's developer tools, under "Network", its requests have the
header "Authorization: Bearer TOKEN". Take an administrator's token, because others may not read everything.`;

const showProgress = (text: string) => process.stderr.write(process.stderr.isTTY ? `\r\x1b[K${text}` : '');

async function run(): Promise<number> {
  const { values, positionals } = parseArgs({
    allowPositionals: true,
    options: { only: { type: 'string' } },
  });
  const [address = ''] = positionals;
  const token = process.env.API_TOKEN?.replace(/^Bearer /, '');
  if (!/^https?:\/\//.test(address) || !token) throw new Error(USAGE);

  const server = new ServerReader(address.replace(/\/+$/, ''), token);
  const { findings, report } = await probe(server, {
    only: values.only?.split(','),
    onProgress: showProgress,
  });
  showProgress('');
  console.log(report);
  return findings.length > 0 ? 1 : 0;
}

try {
  process.exitCode = await run();
} catch (failure) {
  showProgress('');
  console.error(failure instanceof Error ? failure.message : failure);
  process.exitCode = 2;
}
