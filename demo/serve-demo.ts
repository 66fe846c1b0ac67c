// Serves the demo to browser tests and benchmarks. Each gets its own server, port and copy of the data.
import type { Database } from './database/database';
import { seedDemoCompany } from './demo-company';
import { addHistory } from './domains/reports/add-history';
import type { Company } from './engine/company';
import { DemoServer } from './server/demo-server';
import { listen, type Listening } from './server/listen';
import type { Site } from './server/request-listener';

export interface ServedDemo extends Listening {
  demo: DemoServer;
  /** Puts a new server behind the same address, on a copy of the seed or of other data. */
  renew: (db?: Database) => DemoServer;
}

export interface DemoHost {
  company: Company;
  serve: (site: Omit<Site, 'demo'>) => Promise<ServedDemo>;
}

/** Seeds once, around `now`, which is also where the clock of each server starts. */
export function demoHost({ scale = '', hasHistory = false, now = new Date() } = {}): DemoHost {
  const company = seedDemoCompany({ scale, now });
  if (hasHistory) addHistory(company.db);

  function newServer(db = company.db): DemoServer {
    const offset = now.getTime() - Date.now();
    return new DemoServer({ ...company, db }, { now: () => new Date(Date.now() + offset) });
  }

  return {
    company,
    async serve(site) {
      const served: ServedDemo = {
        demo: newServer(),
        renew: (db) => (served.demo = newServer(db)),
        ...(await listen({ ...site, demo: { fetch: (request) => served.demo.fetch(request) } })),
      };
      return served;
    },
  };
}
