import { seedDemoCompany } from './demo-company';
import { addHistory } from './domains/reports/add-history';
import { DemoServer } from './server/demo-server';
import type { Fault } from './server/faults';

/** The demo server as the environment variables describe it. */
export function demoFromSettings(
  { DEMO_SCALE, DEMO_LOGIN_CODE, DEMO_FAULTS, DEMO_PAGE_CAP }: NodeJS.ProcessEnv,
  { hasBusyPast = false } = {},
): DemoServer {
  const company = seedDemoCompany({ scale: DEMO_SCALE });
  // In the larger companies, a busy past would take minutes.
  addHistory(company.db, { isBusy: hasBusyPast && !DEMO_SCALE });

  const demo = new DemoServer(company, { loginCode: DEMO_LOGIN_CODE || undefined });

  if (Number(DEMO_PAGE_CAP) > 0) demo.pageCap = { rows: Number(DEMO_PAGE_CAP) };
  for (const fault of [JSON.parse(DEMO_FAULTS || '[]') as Fault | Fault[]].flat()) demo.faults.add(fault);
  return demo;
}
