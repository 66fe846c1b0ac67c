import { DEMO_USERS } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { demoUsersSeed } from '../users/demo-users.seed';

const STEPS = [
  ['plan-days', 'Choose the days', 'Look at one day, or at several at once.'],
  [
    'plan-filters',
    'Find a plan',
    'Type a job number or a name, or narrow the list by customer, planner or material.',
  ],
  [
    'plan-rows',
    'See what needs you',
    'A plan with a hold or an open question shows it beside its name. Select the plan to open it.',
  ],
  ['click:plan-settings', 'Show more, or less', 'Choose here what the list tells about each plan.'],
  [
    'new-plan',
    'Make a plan',
    'Start with the customer and the job site. You can leave the trucks for later.',
  ],
] as const;

/** The plan list's tour. Of the demo users, only the one in operations has yet to see it. */
export const toursSeed = seed('tours', [demoUsersSeed], ({ db, calendar }) => {
  const tour = db.add('ui-tours', {
    name: 'Around the plan list',
    description: 'See in a minute how to find, read and make plans.',
    abbreviation: 'job-production-plans.index',
  });
  for (const [index, [abbreviation, name, content]] of STEPS.entries())
    db.add('ui-tour-steps', { 'ui-tour': tour, abbreviation, name, content, sequence: index + 1 });

  const others = Object.values(DEMO_USERS).filter((user) => user !== DEMO_USERS.operations);
  for (const { id } of others)
    db.add('user-ui-tours', {
      'ui-tour': tour,
      user: id,
      'completed-at': calendar.at(-30 + (id % 5), '10:15'),
    });
});
