import { seedDemoCompany } from '@demo/demo-company';
import type { Company } from '@demo/engine/company';
import { TEST_TIME } from './test-time';

const companies = new Map<number, Company>();

/** The demo company, seeded once for each worker and time. No test can change it: each server works on a copy. */
export function seededCompany(now = TEST_TIME): Company {
  const company = companies.get(now.getTime()) ?? seedDemoCompany({ now });
  companies.set(now.getTime(), company);
  return company;
}
