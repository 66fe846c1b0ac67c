import { seed } from '@demo/engine/seed';
import { membersOf } from '../people/members';
import { projectsSeed } from '../projects/projects.seed';

export const planInspectorsSeed = seed('plan-inspectors', [projectsSeed], ({ db }) => {
  const developer = db.get('developers', 1);
  const [user] = membersOf(developer, 'Inspector');

  for (const plan of db.all('job-production-plans').slice(0, 60)) {
    if (plan.one('developer') === developer)
      db.add('job-production-plan-inspectors', { 'job-production-plan-id': plan.id, user });
  }
});
