// What browser tests and benchmarks load: each gets a server, a port and a copy of the data of its own.
import { seedDemoCompany } from './demo-company';
import type { Company } from './engine/company';
import { DemoServer } from './server/demo-server';
import { listen, type Listening } from './server/listen';
import type { Site } from './server/request-listener';

export interface ServedDemo extends Listening {
  demo: DemoServer;
}

export interface DemoHost {
  company: Company;
  serve: (site: Omit<Site, 'demo'>) => Promise<ServedDemo>;
}

/** Seeds once, around `now`, which is also where the clock of each server starts. */
export function demoHost({ isLarge = false, now = new Date() } = {}): DemoHost {
  const company = seedDemoCompany({ isLarge, now });

  return {
    company,
    async serve(site) {
      const offset = now.getTime() - Date.now();
      const demo = new DemoServer(company, { now: () => new Date(Date.now() + offset) });
      return { demo, ...(await listen({ ...site, demo })) };
    },
  };
}
