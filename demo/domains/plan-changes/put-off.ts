import type { Row } from '@demo/database/row';
import { emailAddressOf } from '@demo/demo-users';
import type { DemoServer } from '@demo/server/demo-server';

/** For tests: a planner elsewhere moves a plan to the next day, with its shifts and its crew. */
export async function putOff(demo: DemoServer, plan: Row | null | undefined): Promise<void> {
  await demo.fetch('https://server.test/v1/job-production-plan-schedule-changes', {
    method: 'POST',
    headers: {
      authorization: `Bearer ${demo.accessTokenFor(emailAddressOf('planner'))}`,
      'content-type': 'application/vnd.api+json',
    },
    body: JSON.stringify({
      data: {
        type: 'job-production-plan-schedule-changes',
        attributes: { 'time-kind': 'both', 'offset-seconds': 86_400 },
        relationships: { 'job-production-plan': { data: { type: 'job-production-plans', id: plan?.id } } },
      },
    }),
  });
}
