import { DemoServer } from '@demo/server/demo-server';
import { seededCompany } from '@testing/seeded-company';
import { TEST_TIME } from '@testing/test-time';
import { expect, test } from 'vitest';
import { probe } from './probe';
import { ServerReader } from './server-reader';

interface Differences {
  prepare?: (demo: DemoServer) => void;
  /** Changes a request before the server reads it. */
  request?: (parameters: URLSearchParams, path: string) => void;
  response?: (text: string) => string;
}

async function probeDemo({ prepare, request, response = (text) => text }: Differences, only?: string[]) {
  const demo = new DemoServer(seededCompany(), { now: () => TEST_TIME });
  prepare?.(demo);

  const server = new ServerReader(
    'http://demo',
    demo.accessTokenFor('admin@example.com'),
    async (address, init) => {
      const url = new URL(address);
      request?.(url.searchParams, url.pathname);
      const received = await demo.fetch(url, init);
      return new Response(response(await received.text()), received);
    },
  );
  const { findings, report } = await probe(server, { only });
  return { found: findings.map(({ problem, type, name }) => `${problem}: ${type} ${name}`.trim()), report };
}

test('the demo server is as the client expects', async () => {
  const { found } = await probeDemo({});

  expect(found).toEqual([]);
});

test('each kind of difference is found, and nothing else', async () => {
  const differences = [
    'forbidden address: crafts',
    'ignored filter: job-sites customer',
    'ignored include: business-units broker',
    'ignored sort: contractors id',
    'ignored sort: contractors name',
    'missing address: languages',
    'missing field: equipments weight-lbs',
    'refused filter: laborers business-unit',
    'refused include: cost-codes trucker',
    'refused meta: trailers is_shift_assigned',
    'refused sort: brokers is-active',
    'refused sort: cost-codes id',
    'unknown value: equipment-rentals status',
  ];
  const { found, report } = await probeDemo(
    {
      prepare({ faults, db }) {
        // The client only writes the last.
        for (const path of ['/v1/languages', '/v1/tender-acceptances']) faults.add({ path, status: 404 });
        faults.add({ path: '/v1/crafts', status: 403 });
        faults.add({ path: /laborers.*filter\[business-unit\]/, status: 400 });
        faults.add({ path: /cost-codes.*include=[^&]*trucker/, status: 400 });
        faults.add({ path: /meta.*is_shift_assigned/, status: 400 });
        faults.add({ path: /brokers.*sort=-?is-active/, status: 400 });
        faults.add({ path: /cost-codes.*sort=id/, status: 400 });
        faults.add({ path: '/v1/users', status: 429, times: 1 });
        db.get('equipment-rentals', 1).set({ status: 'on_the_moon' });
      },
      request(parameters, path) {
        if (path === '/v1/job-sites') parameters.delete('filter[customer]');
        if (path === '/v1/business-units') parameters.delete('include');
        if (path === '/v1/contractors') parameters.delete('sort');
      },
      response: (text) => text.replaceAll('"weight-lbs"', '"weight"'),
    },
    ['tender-acceptances', ...differences.map((line) => line.split(' ')[2] ?? '')],
  );

  expect(found.toSorted()).toEqual(differences);
  expect(report).toMatch(
    /laborers: business-unit \(a guess\)\n.*\n +docs\/server\/crews\.md: .*\n +used by crews\//,
  );
});

test.each<[string, Differences, string[]]>([
  [
    'cuts lists',
    { prepare: (demo) => (demo.pageCap = { rows: 10, isSilent: true }) },
    ['cut list: job-sites'],
  ],
  ['leaves out ids', { prepare: (demo) => (demo.namesOnlyIncluded = true) }, ['missing id: job-sites']],
  ['leaves out blank fields', { response: (text) => text.replace(/"[\w-]+":null,/g, '') }, []],
])('a server that %s', async (_, differences, expected) => {
  const { found } = await probeDemo(differences, ['job-sites']);

  expect(found).toEqual(expected);
});

test.each([
  ['is down', { drop: true }, 'Failed to fetch'],
  ['sends a web page', { body: '<html></html>' }, 'The response is no JSON'],
])('a server that %s gets a clear message', async (_, fault, message) => {
  await expect(probeDemo({ prepare: ({ faults }) => void faults.add(fault) })).rejects.toThrow(message);
});
