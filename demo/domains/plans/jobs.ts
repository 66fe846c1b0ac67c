import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';

/** Gives a plan the hidden job that carries its shifts and tenders, or brings that job up to date. */
export function keepZombieJob(plan: Row): Row {
  const job = plan.one('zombie-job') ?? plan.db.add('jobs', { 'job-production-plan': plan });
  plan.set({ 'zombie-job': job });

  return job.set({
    customer: plan.one('customer'),
    'job-site': plan.one('job-site'),
    'external-job-number': plan.get('job-number'),
    'dispatch-instructions': plan.get('dispatch-instructions'),
    notes: plan.get('notes'),
  });
}

export function contactsOf(plan: Row | undefined) {
  const people = {
    Planner: plan?.one('planner'),
    'Project Manager': plan?.one('project-manager'),
    Foreman: plan?.one('zombie-job.foreman'),
  };

  return Object.entries(people).flatMap(([type, user]) =>
    user
      ? {
          contact_type: type,
          user_id: Number(user.id),
          name: user.text('name'),
          mobile_number: user.get('mobile-number'),
        }
      : [],
  );
}

const ofPlan = (path: string) => (job: Row) => [...new Set(job.many(`job-production-plan.${path}`))];

export const jobs = resource('jobs', {
  computed: {
    'start-site': (job) => job.one('job-production-plan.start-site'),
    'job-production-plan-material-types': ofPlan('job-production-plan-material-types'),
    'job-production-plan-trailer-classifications': ofPlan('job-production-plan-trailer-classifications'),
    'material-sites': ofPlan('job-production-plan-material-sites.material-site'),
    'material-types': ofPlan('job-production-plan-material-types.material-type'),
    'trailer-classifications': ofPlan('trailer-classifications'),
    'service-type-unit-of-measures': ofPlan(
      'job-production-plan-service-type-unit-of-measures.service-type-unit-of-measure',
    ),
  },
  meta: { contacts: (job) => contactsOf(job.one('job-production-plan')) },
});
